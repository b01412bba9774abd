-- The window of the draws (the frame "WindowGacha"). Odds and prices are the server's, in server/draws.txt.
WindowGacha = {}
WindowGacha.__index = WindowGacha

local SCALES_PER_DRAW, MOST_NORMAL_DRAWS = 20, 10
local PREMIUM_TICKET, OTHER_TICKETS = 1001, {1006, 1009}

local function Owned(ticket) return UserData.Instance:FindStackItemById(ticket).Num end
local function NormalDraws() return math.min(UserData.Instance.Scale // SCALES_PER_DRAW, MOST_NORMAL_DRAWS) end

local function TicketDraw(ticket)
  local draw = HomeManager.DrawGachaOption()
  draw.Kind, draw.Mode = "TICKET" .. ticket, 1 -- at the premium shrine
  return draw
end

function WindowGacha.New(component) return setmetatable({window = component.index[0]}, WindowGacha) end

function WindowGacha:Part(path, class) return self.window:Find(path):GetComponent(class) end

function WindowGacha:Redraw()
  local many = math.max(NormalDraws(), 2)
  self:Part("Normal/Text", "Label").text = StringManager.T("System:GACHA_NORMAL_TEXT", UserData.Instance.Scale)
  self:Part("Normal/NormalMany/Label", "Label").text = StringManager.T("System:GACHA_TIMES", many)
  self:Part("Normal/NormalMany/Sprite(Frame)/Price", "Label").text = tostring(many * SCALES_PER_DRAW)
  self:Part("Premium/PremiumOne", "PremiumGachaManager"):CheckPremiumTicket()
  for _, ticket in ipairs(OTHER_TICKETS) do
    local button = "Others/Ticket" .. ticket
    self:Part(button .. "/Sprite(Frame)/Price", "Label").text = tostring(Owned(ticket))
    self:Part(button, "Button").enabled = Owned(ticket) > 0
  end
end

function WindowGacha:OnFrameStart()
  for _, ticket in ipairs(OTHER_TICKETS) do
    local icon, name = self:Part("Others/Ticket" .. ticket .. "/Sprite(Frame)/Currency", "Sprite"), "mc_stack_item" .. ticket
    icon.atlas, icon.spriteName = VornIconManager.GetAtlas(name), name
  end
  self:Redraw()
end

-- Draws are played over the window, which stays open meanwhile.
function WindowGacha:OnUpdate()
  local stock = UserData.Instance.Scale + Owned(PREMIUM_TICKET)
  for _, ticket in ipairs(OTHER_TICKETS) do stock = stock + Owned(ticket) end
  if stock == self.stock then return end
  self.stock = stock
  self:Redraw()
end

-- So many emeralds are not spent by one tap. Who has too few is told so at once.
function WindowGacha:DrawEleven(home)
  local price = self:Part("Premium/PremiumEleven/Sprite(Frame)/Price", "Label").text
  if UserData.Instance.Emerald < tonumber(price) then return home:gachaPremiumPlay10() end
  CommonDialog.Instance:Open2(StringManager.T("System:CONFIRM"), StringManager.T("System:GACHA_ELEVEN_CONFIRM", price),
    function(answer) if answer == 0 then home:gachaPremiumPlay10() end end,
    StringManager.T("System:YES"), StringManager.T("System:NO"))
end

function WindowGacha:OnButton(name)
  local home = HomeManager.GetInstance()
  local ticket = name:match("^Ticket(%d+)$")
  if UserData.Instance:ValidateVornCount(true) then return end
  if name == "WithFriends" then return HomeManager.OpenFriendDraw() end
  if ticket then return home:DrawGachaEx(TicketDraw(ticket)) end
  if name == "PremiumOne" then return home:gachaPremiumPlay() end
  if name == "PremiumEleven" then return self:DrawEleven(home) end
  if NormalDraws() < (name == "NormalOne" and 1 or 2) then return home:OpenNoScaleDialog() end
  if name == "NormalOne" then home:gachaNormalPlay() else home:gachaNormalPlay10() end
end
