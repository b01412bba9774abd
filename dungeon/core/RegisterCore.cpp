/*
 * Publishes the core of the dungeon rules to scripts. Each Register function hands the engine's
 * Registry the script names of some enumerations and classes together with pointers to the C++
 * members behind them, and RegisterCore runs them all in one fixed order. Where a C++ signature
 * does not suit a script, a small free function stands in for it: for null arguments, operators,
 * left-out arguments and an engine that may not exist. Three more functions go straight to the
 * script host's services; they draw from the run's generator and queue commands for the scene.
 */
#include "dungeon/core/RegisterCore.h"

#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/damage/Calculation.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/grid/MapConst.h"
#include "dungeon/core/grid/RECT.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/RogueEngine.h"
#include "engine/object/Registry.h"
#include "foundation/json/JsonValue.h"
#include "masterdata/tables/dungeon/Item.h"
#include "scripting/host/ScriptMachine.h"
#include "dungeon/player/PlayerManager.h"

using engine::Registry;
using engine::Taking;

namespace RogueLib {
namespace {

// Scripts pass characters as pointers, while DirectionHelper takes references. Testing both first
// makes a null on either side answer false, where dereferencing it would be undefined behaviour.
bool CheckVisibility(const CharacterData* player, const CharacterData* enemy) {
  return player && enemy && DirectionHelper::CheckVisibility(*player, *enemy);
}

// The quoted names are what scripts look up, and nothing ties them to the C++ names beside them.
// Renaming a C++ member is harmless to scripts as long as its string stays; changing the string
// breaks each script that uses it.
void RegisterDirections() {
  // The entries are written out by hand and not derived from the enumeration, so a new DIRECTION
  // value needs a line of its own here before scripts can name it.
  Registry::Enumeration<DIRECTION>("RogueLib.DIRECTION")
      .ForScripts()
      .Entry("NONE", DIRECTION::NONE)
      .Entry("SOUTHWEST", DIRECTION::SOUTHWEST)
      .Entry("SOUTH", DIRECTION::SOUTH)
      .Entry("SOUTHEAST", DIRECTION::SOUTHEAST)
      .Entry("WEST", DIRECTION::WEST)
      .Entry("EAST", DIRECTION::EAST)
      .Entry("NORTHWEST", DIRECTION::NORTHWEST)
      .Entry("NORTH", DIRECTION::NORTH)
      .Entry("NORTHEAST", DIRECTION::NORTHEAST);
  // The members of this class are static, so no constructor is registered and scripts need no
  // object. The two tables are bound by plain address, not by member pointer. Random makes a draw
  // of the run, so a script that calls it shifts the draws that come after.
  Registry::Class<DIRECTIONExtension>("RogueLib.DIRECTIONExtension")
      .ForScripts()
      .Field("idx2rot", &DIRECTIONExtension::idx2rot)
      .Field("rot2idx", &DIRECTIONExtension::rot2idx)
      .Operation<&DIRECTIONExtension::ToPos>("ToPos")
      .Operation<&DIRECTIONExtension::Inverse>("Inverse")
      .Operation<&DIRECTIONExtension::Rotate>("Rotate")
      .Operation<&DIRECTIONExtension::ToNumber>("ToNumber")
      .Operation<&DIRECTIONExtension::Random>("Random")
      .Operation<&DIRECTIONExtension::ToName>("ToName");
  // CalcAdjoinDirection is registered twice under one name, for two points and for two ints.
  // Taking spells out the parameter types, because the bare address of an overloaded function
  // would be ambiguous. CheckVisibility is the null-tolerant function above and not
  // DirectionHelper's own, which is why it stands without the class name.
  Registry::Class<DirectionHelper>("RogueLib.DirectionHelper")
      .ForScripts()
      .Field("dir8", &DirectionHelper::dir8)
      .Field("vec8", &DirectionHelper::vec8)
      .Field("vec4", &DirectionHelper::vec4)
      .Field("dir8diagonally", &DirectionHelper::dir8diagonally)
      .Field("dir8side", &DirectionHelper::dir8side)
      .Field("vec8side", &DirectionHelper::vec8side)
      .Field("front6dir8", &DirectionHelper::front6dir8)
      .Field("front6vec8", &DirectionHelper::front6vec8)
      .Field("front4dir4", &DirectionHelper::front4dir4)
      .Field("front4vec4", &DirectionHelper::front4vec4)
      .Field("nearSearch8", &DirectionHelper::nearSearch8)
      .Field("visibility8", &DirectionHelper::visibility8)
      .Field("tenkeyDirection", &DirectionHelper::tenkeyDirection)
      .Operation<Taking<const POINT&, const POINT&>(&DirectionHelper::CalcAdjoinDirection)>(
          "CalcAdjoinDirection")
      .Operation<Taking<int, int>(&DirectionHelper::CalcAdjoinDirection)>("CalcAdjoinDirection")
      .Operation<&DirectionHelper::ConvDirectionToIndex>("ConvDirectionToIndex")
      .Operation<&DirectionHelper::InvertDirection>("InvertDirection")
      .Operation<&DirectionHelper::CalcDirectionLong>("CalcDirectionLong")
      .Operation<&DirectionHelper::CalcHeadToward>("CalcHeadToward")
      .Operation<&DirectionHelper::calcDirectionVector>("calcDirectionVector")
      .Operation<&DirectionHelper::calcDirection4>("calcDirection4")
      .Operation<&DirectionHelper::ConvDirectionToIndexStraight>("ConvDirectionToIndexStraight")
      .Operation<&DirectionHelper::CalcAddDirection>("CalcAddDirection")
      .Operation<&CheckVisibility>("CheckVisibility")
      .Operation<&DirectionHelper::CheckVisibilityArea>("CheckVisibilityArea")
      .Operation<&DirectionHelper::CalcRayLine>("CalcRayLine")
      .Operation<&DirectionHelper::Conv10KeyStringToDirections>("Conv10KeyStringToDirections")
      .Operation<&DirectionHelper::Conv10KeyStringToBit>("Conv10KeyStringToBit");
}

// These four give POINT's operators plain function addresses with fixed parameter types.
// RegisterCells binds them under __add, __sub and __eq, the names by which Lua finds the operators
// of an object.
POINT Sum(const POINT& a, const POINT& b) { return a + b; }
// Shares __add with Sum; the type of the right operand decides. A point plus a DIRECTION is the
// cell one step that way.
POINT Neighbour(const POINT& a, DIRECTION direction) { return a + direction; }
POINT Difference(const POINT& a, const POINT& b) { return a - b; }
// Lets two separate point objects with the same coordinates compare equal in scripts. Lua asks
// __eq only when both operands are objects, so comparing a point with nil is false without coming
// here.
bool AreEqual(const POINT& a, const POINT& b) { return a == b; }

// Registers a point that carries a value. Cell must derive from POINT and offer Value, Point with
// SetPoint, a Set that takes another Cell, and constructors for nothing, for x, y and value, and
// for a copy. The type of the carried value is read off Cell::Value, so a further carrier needs
// only one more call with its script name.
template <class Cell>
void RegisterCarrier(const char* name) {
  using Carried = decltype(Cell::Value);
  // POINT is named as the base of the class. Its two Set overloads are listed again through POINT,
  // because Cell::Set hides them in C++. The word template is needed before each templated member,
  // since the type of the chain depends on Cell and the compiler would otherwise read the bracket
  // as a less-than sign.
  Registry::Class<Cell, POINT>(name)
      .ForScripts()
      .template Constructor<>()
      .template Constructor<int, int, Carried>()
      .template Constructor<const Cell&>()
      .Field("Value", &Cell::Value)
      .template Property<&Cell::Point, &Cell::SetPoint>("Point")
      .template Operation<Taking<const Cell&>(&Cell::Set)>("Set")
      .template Operation<Taking<const POINT&>(&POINT::Set)>("Set")
      .template Operation<Taking<int, int>(&POINT::Set)>("Set");
}

// POINT comes first, then the carriers that name it as their base, then the helper functions and
// the rectangle.
void RegisterCells() {
  // Set and Equals each come in two forms, one for a point and one for x and y, and Taking picks
  // the overload for each line. The three constructors likewise differ by arguments alone: none, x
  // and y, or a point to copy. IsZero is a property, so scripts read it without calling it.
  Registry::Class<POINT>("RogueLib.POINT")
      .ForScripts()
      .Constructor<>()
      .Constructor<int, int>()
      .Constructor<const POINT&>()
      .Field("pos2dir", &POINT::pos2dir)
      .Field("x", &POINT::x)
      .Field("y", &POINT::y)
      .Property<&POINT::IsZero>("IsZero")
      .Operation<Taking<const POINT&>(&POINT::Set)>("Set")
      .Operation<Taking<int, int>(&POINT::Set)>("Set")
      .Operation<Taking<const POINT&>(&POINT::Equals)>("Equals")
      .Operation<Taking<int, int>(&POINT::Equals)>("Equals")
      .Operation<&POINT::Clear>("Clear")
      .Operation<&POINT::InMapArray>("InMapArray")
      .Operation<&POINT::InMapPoint>("InMapPoint")
      .Operation<&POINT::AddDirectionVec8>("AddDirectionVec8")
      .Operation<&POINT::ToDir>("ToDir")
      .Operation<&POINT::Length>("Length")
      .Operation<&POINT::Clone>("Clone")
      .Operation<&POINT::ToString>("ToString")
      .Operation<&Sum>("__add")
      .Operation<&Neighbour>("__add")
      .Operation<&Difference>("__sub")
      .Operation<&AreEqual>("__eq");
  // The two carriers get the same members and differ in the type of Value, which is also the third
  // constructor argument.
  RegisterCarrier<POINTINT>("RogueLib.POINTINT");
  RegisterCarrier<POINTSTRING>("RogueLib.POINTSTRING");
  Registry::Class<POINTHelper>("RogueLib.POINTHelper")
      .ForScripts()
      .Operation<&POINTHelper::InMapArray>("InMapArray")
      .Operation<&POINTHelper::InMapPoint>("InMapPoint")
      .Operation<&POINTHelper::CreatePoint>("CreatePoint")
      .Operation<&POINTHelper::CalcLeftTopRightBottom>("CalcLeftTopRightBottom");
  // Five forms of InRect share one name and are told apart by their arguments: a point, two ints,
  // another RECT, four ints, or two points. A new overload needs its own line with Taking.
  // Position, size and bounds are bound as separate fields and not as properties, so writing one
  // of them from a script runs no code that would adjust the others.
  Registry::Class<RECT>("RogueLib.RECT")
      .ForScripts()
      .Constructor<>()
      .Constructor<int, int, int, int>()
      .Constructor<const POINT&>()
      .Field("x", &RECT::x)
      .Field("y", &RECT::y)
      .Field("dx", &RECT::dx)
      .Field("dy", &RECT::dy)
      .Field("minX", &RECT::minX)
      .Field("minY", &RECT::minY)
      .Field("maxX", &RECT::maxX)
      .Field("maxY", &RECT::maxY)
      .Operation<&RECT::Enlarge>("Enlarge")
      .Operation<Taking<const POINT&>(&RECT::InRect)>("InRect")
      .Operation<Taking<int, int>(&RECT::InRect)>("InRect")
      .Operation<Taking<const RECT&>(&RECT::InRect)>("InRect")
      .Operation<Taking<int, int, int, int>(&RECT::InRect)>("InRect")
      .Operation<Taking<const POINT&, const POINT&>(&RECT::InRect)>("InRect")
      .Operation<&RECT::ToString>("ToString");
}

// Scripts leave arguments out at the end, which the registry takes for another operation.
void AddAction(COMMAND::ACTION action) { COMMAND::Helper::Add(action); }
// Scripts name a message by text; each of these functions wraps that text in a MessageCode before
// it reaches the command helper.
void AddActionId(COMMAND::ACTION action, std::string id) {
  COMMAND::Helper::Add(action, MessageCode(id));
}
void AddActionParam(COMMAND::ACTION action, std::string id, std::string param) {
  COMMAND::Helper::Add(action, MessageCode(id), std::move(param));
}
// Without an action the choice is left to the helper's own overload for a bare message. With two
// arguments the first one decides: an ACTION means action and id, a string means id and parameter.
void AddId(std::string id) { COMMAND::Helper::Add(MessageCode(id)); }
void AddIdParam(std::string id, std::string param) { COMMAND::Helper::Add(MessageCode(id), param); }
// The longest form. A call that ends earlier goes to one of the shorter functions above, so a
// further argument means another function and another Add entry.
void AddAll(COMMAND::ACTION action, std::string id, std::string param, std::string data) {
  COMMAND::Helper::Add(action, MessageCode(id), param, data);
}
void RemoveId(std::string id) { COMMAND::Helper::RemoveCommand(MessageCode(id)); }
// Here the action is given as text and not as an ACTION value. The command comes back by value, in
// the form that the Add for a COMMAND::DATA accepts, so a script can fill in more of it before
// queueing it.
COMMAND::DATA CreateAction(std::string_view action) {
  return COMMAND::Helper::CreateAction(action);
}
// Needed beside the one above because default arguments do not survive in a function pointer:
// bound directly, Helper::CreateAction would expect its full argument list.
COMMAND::DATA CreateActionId(std::string_view action, std::string id) {
  return COMMAND::Helper::CreateAction(action, std::move(id));
}

void RegisterCommands() {
  using COMMAND::ACTION;
  using COMMAND::Helper;
  // As with DIRECTION, each value is listed by hand, and an ACTION left out of the list has no
  // name in scripts.
  Registry::Enumeration<ACTION>("RogueLib.COMMAND.ACTION")
      .ForScripts()
      .Entry("NONE", ACTION::NONE)
      .Entry("RESET", ACTION::RESET)
      .Entry("IDLE", ACTION::IDLE)
      .Entry("MESSAGE", ACTION::MESSAGE)
      .Entry("PLAINTEXT", ACTION::PLAINTEXT)
      .Entry("EVENT", ACTION::EVENT)
      .Entry("NOTIFICATION", ACTION::NOTIFICATION)
      .Entry("SYSTEM", ACTION::SYSTEM)
      .Entry("BGM", ACTION::BGM)
      .Entry("BGMFADE", ACTION::BGMFADE)
      .Entry("BGMCONTINUE", ACTION::BGMCONTINUE)
      .Entry("SOUND", ACTION::SOUND)
      .Entry("MOVEPLAYER", ACTION::MOVEPLAYER)
      .Entry("MOVEENEMY", ACTION::MOVEENEMY)
      .Entry("DIRECTIONENEMY", ACTION::DIRECTIONENEMY)
      .Entry("ATTACK", ACTION::ATTACK)
      .Entry("KNOCKOUT", ACTION::KNOCKOUT)
      .Entry("GAMEOVER", ACTION::GAMEOVER);
  // Add has seven entries: one takes a finished command and six are the functions above, which
  // cover the argument lists that scripts use. CreateAction has three, two short forms and the
  // helper's own full one. RemoveCommand is bound to RemoveId so that it also takes the id as
  // text. The entries under one name must keep different argument lists, since nothing else
  // separates them.
  Registry::Class<Helper>("RogueLib.COMMAND.Helper")
      .ForScripts()
      .Operation<Taking<COMMAND::DATA>(&Helper::Add)>("Add")
      .Operation<&AddAction>("Add")
      .Operation<&AddActionId>("Add")
      .Operation<&AddActionParam>("Add")
      .Operation<&AddAll>("Add")
      .Operation<&AddId>("Add")
      .Operation<&AddIdParam>("Add")
      .Operation<&CreateAction>("CreateAction")
      .Operation<&CreateActionId>("CreateAction")
      .Operation<&Helper::CreateAction>("CreateAction")
      .Operation<&Helper::AddBGM>("AddBGM")
      .Operation<&Helper::AddBGMFade>("AddBGMFade")
      .Operation<&Helper::AddBGMContinue>("AddBGMContinue")
      .Operation<&Helper::AddSE>("AddSE")
      .Operation<&Helper::Do>("Do")
      .Operation<&Helper::ClearBuffer>("ClearBuffer")
      .Operation<&Helper::ClearContinueBuffer>("ClearContinueBuffer")
      .Operation<&RemoveId>("RemoveCommand");
}

void RegisterRules() {
  // CalcPercent is offered for a whole and for a fractional percentage, each bound by its exact
  // types. The list is a selection: Truncate, which the combat code uses, is not among the script
  // operations.
  Registry::Class<Calculation>("RogueLib.Calculation")
      .ForScripts()
      .Field("ContinuousState", &Calculation::ContinuousState)
      .Operation<Taking<int, int>(&Calculation::CalcPercent)>("CalcPercent")
      .Operation<Taking<int, float>(&Calculation::CalcPercent)>("CalcPercent")
      .Operation<&Calculation::CalcValueMaxMin>("CalcValueMaxMin")
      .Operation<&Calculation::RollDice>("RollDice")
      .Operation<&Calculation::calcDistance>("calcDistance")
      .Operation<&Calculation::RandomRate>("RandomRate")
      .Operation<&Calculation::getSortValue>("getSortValue")
      .Operation<&Calculation::ByteToInt>("ByteToInt")
      .Operation<&Calculation::UShortToInt>("UShortToInt");
  Registry::Enumeration<CharacterType>("RogueLib.CharacterType")
      .ForScripts()
      .Entry("Player", CharacterType::Player)
      .Entry("Enemy", CharacterType::Enemy);
  // Random reads the same accessor from which Rand below takes its generator, so this is the
  // generator of the run and not one set apart for scripts.
  Registry::Class<RogueDataManager>("RogueLib.RogueDataManager")
      .ForScripts()
      .Property<&RogueDataManager::Random>("Random")
      .Operation<&RogueDataManager::InitializeRandom>("InitializeRandom");
  // Scripts must use these names letter for letter as they stand in the strings, MAX_FOOR_ITEM
  // included. Binding the constants, instead of repeating their numbers in scripts, keeps both
  // sides in step when a value changes.
  Registry::Class<MAP::CONST>("RogueLib.MAP.CONST")
      .ForScripts()
      .Field("MAX_WIDTH", &MAP::CONST::MAX_WIDTH)
      .Field("MAX_HEIGHT", &MAP::CONST::MAX_HEIGHT)
      .Field("FLOOR_WIDTH", &MAP::CONST::FLOOR_WIDTH)
      .Field("FLOOR_HEIGHT", &MAP::CONST::FLOOR_HEIGHT)
      .Field("FLOOR_LEFT", &MAP::CONST::FLOOR_LEFT)
      .Field("FLOOR_TOP", &MAP::CONST::FLOOR_TOP)
      .Field("FLOOR_RIGHT", &MAP::CONST::FLOOR_RIGHT)
      .Field("FLOOR_BOTTOM", &MAP::CONST::FLOOR_BOTTOM)
      .Field("MAX_FOOR_ITEM", &MAP::CONST::MAX_FOOR_ITEM)
      .Field("MAX_FOOR_TRAP", &MAP::CONST::MAX_FOOR_TRAP)
      .Field("MAX_FOOR_EVENT", &MAP::CONST::MAX_FOOR_EVENT)
      .Field("MAP_VIEW_DX", &MAP::CONST::MAP_VIEW_DX)
      .Field("MAP_VIEW_DY", &MAP::CONST::MAP_VIEW_DY)
      .Field("ITEM_DROP_INDEX_START", &MAP::CONST::ITEM_DROP_INDEX_START)
      .Field("ITEM_ENEMY_INDEX_START", &MAP::CONST::ITEM_ENEMY_INDEX_START)
      .Field("ITEM_INDEX_START", &MAP::CONST::ITEM_INDEX_START)
      .Field("MAX_ITEM_NO", &MAP::CONST::MAX_ITEM_NO)
      .Field("MAX_ITEM_ADJUST", &MAP::CONST::MAX_ITEM_ADJUST)
      .Field("MAPCHIP_WALL_FLOOR", &MAP::CONST::MAPCHIP_WALL_FLOOR);
}

void RegisterItems() {
  // The flags appear twice. A field such as isCurseBit is bound to the member itself, while the
  // property IsCurse goes through its getter and setter, so any work done in SetIsCurse is passed
  // by when a script writes the field. Properties given a single accessor, such as ExcelData,
  // JudgedName and IsUse, have no setter and can only be read. The empty constructor lets scripts
  // make items of their own.
  Registry::Class<ItemData>("RogueLib.ItemData")
      .ForScripts()
      .Constructor<>()
      .Field("itemNo", &ItemData::itemNo)
      .Field("parentNo", &ItemData::parentNo)
      .Field("excelId", &ItemData::excelId)
      .Field("durability", &ItemData::durability)
      .Field("attackAdjust", &ItemData::attackAdjust)
      .Field("defenseAdjust", &ItemData::defenseAdjust)
      .Field("attackPercent", &ItemData::attackPercent)
      .Field("defensePercent", &ItemData::defensePercent)
      .Field("stackCount", &ItemData::stackCount)
      .Field("fitted", &ItemData::fitted)
      .Field("isGetNotificationBit", &ItemData::isGetNotificationBit)
      .Field("isPickupedBit", &ItemData::isPickupedBit)
      .Field("isJudgeBit", &ItemData::isJudgeBit)
      .Field("isCurseBit", &ItemData::isCurseBit)
      .Field("isCoatingBit", &ItemData::isCoatingBit)
      .Property<&ItemData::param, &ItemData::SetParam>("param")
      .Property<&ItemData::paramJson, &ItemData::SetParamJson>("paramJson")
      .Property<&ItemData::IsJudge, &ItemData::SetIsJudge>("IsJudge")
      .Property<&ItemData::ExcelData>("ExcelData")
      .Property<&ItemData::IsGetNotification, &ItemData::SetIsGetNotification>("IsGetNotification")
      .Property<&ItemData::IsPickuped, &ItemData::SetIsPickuped>("IsPickuped")
      .Property<&ItemData::IsCurse, &ItemData::SetIsCurse>("IsCurse")
      .Property<&ItemData::IsCoating, &ItemData::SetIsCoating>("IsCoating")
      .Property<&ItemData::JudgedName>("JudgedName")
      .Property<&ItemData::IsUse>("IsUse")
      .Property<&ItemData::IsPickup>("IsPickup")
      .Property<&ItemData::IsPutOn>("IsPutOn")
      .Property<&ItemData::IsThrow>("IsThrow")
      .Property<&ItemData::IsInReadyItem>("IsInReadyItem")
      .Property<&ItemData::IsIntoReadyItem>("IsIntoReadyItem")
      .Property<&ItemData::PercentOfRelease>("PercentOfRelease")
      .Property<&ItemData::PercentOfStolen>("PercentOfStolen")
      .Operation<&ItemData::AddDurability>("AddDurability")
      .Operation<&ItemData::IsValue>("IsValue")
      .Operation<&ItemData::SetBool>("SetBool")
      .Operation<&ItemData::Reset>("Reset")
      .Operation<&ItemData::Copy>("Copy");
}

// HasInstance is asked first, so a script that looks for the engine outside a run gets nil and can
// test for it, without Instance being called at all.
RogueEngine* Engine() { return RogueEngine::HasInstance() ? &RogueEngine::Instance() : nullptr; }

void RegisterEngine() {
  // The Instance property and GetInstance both go through Engine above and may therefore give nil.
  // No constructor is registered, so scripts get the running engine and do not make one. phase,
  // MoveRestriction and IsPlayLuaEventFlag are plain fields that scripts write directly; mainloop
  // is written through SetMainloop, while IsMainLoop, SystemData and Stage have a getter only.
  Registry::Class<RogueEngine>("RogueLib.RogueEngine")
      .ForScripts()
      .Property<&Engine>("Instance")
      .Operation<&Engine>("GetInstance")
      .Field("phase", &RogueEngine::phase)
      .Field("MoveRestriction", &RogueEngine::MoveRestriction)
      .Field("IsPlayLuaEventFlag", &RogueEngine::IsPlayLuaEventFlag)
      .Property<&RogueEngine::mainloop, &RogueEngine::SetMainloop>("mainloop")
      .Property<&RogueEngine::IsMainLoop>("IsMainLoop")
      .Property<&RogueEngine::SystemData>("SystemData")
      .Property<&RogueEngine::Stage>("Stage")
      .Operation<&RogueEngine::Reset>("Reset")
      .Operation<&RogueEngine::ResetGame>("ResetGame")
      .Operation<&RogueEngine::ResetDungeon>("ResetDungeon")
      .Operation<&RogueEngine::StageLoad>("StageLoad")
      .Operation<&RogueEngine::GetStageSeed>("GetStageSeed")
      .Operation<&RogueEngine::CreateStage>("CreateStage")
      .Operation<&RogueEngine::StartStage>("StartStage")
      .Operation<&RogueEngine::UpdateNextStage>("UpdateNextStage")
      .Operation<&RogueEngine::GoalForStageClear>("GoalForStageClear")
      .Operation<&RogueEngine::GoalForDungeonClear>("GoalForDungeonClear")
      .Operation<&RogueEngine::ContinueGame>("ContinueGame")
      .Operation<&RogueEngine::ExitGame>("ExitGame")
      .Operation<&RogueEngine::UpdateFrame>("UpdateFrame")
      .Operation<&RogueEngine::Run>("Run")
      .Operation<&RogueEngine::Pause>("Pause")
      .Operation<&RogueEngine::PauseFlip>("PauseFlip")
      .Operation<&RogueEngine::SendPhaseStart>("SendPhaseStart")
      .Operation<&RogueEngine::SearchPlayerAutoDirection>("SearchPlayerAutoDirection")
      .Operation<&RogueEngine::RemoveEventWait>("RemoveEventWait")
      .Operation<&RogueEngine::ResetInputWait>("ResetInputWait")
      .Operation<&RogueEngine::AddStepCount>("AddStepCount")
      .Operation<&RogueEngine::GetFirstStageId>("GetFirstStageId")
      .Operation<&RogueEngine::GetNextDungeonId>("GetNextDungeonId")
      .Operation<&RogueEngine::GetStageCount>("GetStageCount")
      .Operation<&RogueEngine::IsFirstStage>("IsFirstStage")
      .Operation<&RogueEngine::GetStageTitle>("GetStageTitle")
      .Operation<&RogueEngine::GetFloorNo>("GetFloorNo")
      .Operation<&RogueEngine::GetMapMaskType>("GetMapMaskType")
      .Operation<&RogueEngine::GetStageData>("GetStageData")
      .Operation<&RogueEngine::StateCheck>("StateCheck")
      .Operation<&RogueEngine::StateLoad>("StateLoad")
      .Operation<&RogueEngine::StateSave>("StateSave")
      .Operation<&RogueEngine::StateSaveWaitTimes>("StateSaveWaitTimes")
      .Operation<&RogueEngine::StateDelete>("StateDelete")
      .Operation<&RogueEngine::StateSaveEnable>("StateSaveEnable")
      .Operation<&RogueEngine::StateSaveDisable>("StateSaveDisable")
      .Operation<&RogueEngine::ItemSwing>("ItemSwing")
      .Operation<&RogueEngine::ItemShot>("ItemShot")
      .Operation<&RogueEngine::ItemPickUp>("ItemPickUp")
      .Operation<&RogueEngine::ItemUse>("ItemUse")
      .Operation<&RogueEngine::ItemDrop>("ItemDrop")
      .Operation<&RogueEngine::ItemThrow>("ItemThrow")
      .Operation<&RogueEngine::FloorItemUse>("FloorItemUse")
      .Operation<&RogueEngine::FloorItemThrow>("FloorItemThrow")
      .Operation<&RogueEngine::FloorItemPickupAndPutDownBagItem>("FloorItemPickupAndPutDownBagItem")
      .Operation<&RogueEngine::ItemPlayerFolderItem>("ItemPlayerFolderItem")
      .Operation<&RogueEngine::FloorItemPlayerFolderItem>("FloorItemPlayerFolderItem")
      .Operation<&RogueEngine::IsPlayerCommandReady>("IsPlayerCommandReady")
      .Operation<&RogueEngine::ItemAdd>("ItemAdd")
      .Operation<&RogueEngine::MoveItemForSilent>("MoveItemForSilent")
      .Operation<&RogueEngine::SetPlayerDirection>("SetPlayerDirection")
      .Operation<&RogueEngine::PlayerDirection>("PlayerDirection")
      .Operation<&RogueEngine::PlayerAutoNearMove>("PlayerAutoNearMove")
      .Operation<&RogueEngine::PlayerAutoFarMove>("PlayerAutoFarMove")
      .Operation<&RogueEngine::PlayerAutoMoveRelative>("PlayerAutoMoveRelative")
      .Operation<&RogueEngine::PlayerAutoMove>("PlayerAutoMove")
      .Operation<&RogueEngine::PlayerAutoMoveCancel>("PlayerAutoMoveCancel")
      .Operation<&RogueEngine::PlayerReadyAutoMove>("PlayerReadyAutoMove")
      .Operation<&RogueEngine::PlayerAutoAttack>("PlayerAutoAttack")
      .Operation<&RogueEngine::GetRoomNo>("GetRoomNo")
      .Operation<&RogueEngine::SortInventory>("SortInventory")
      .Operation<&RogueEngine::GetInventory>("GetInventory")
      .Operation<&RogueEngine::DropItem>("DropItem")
      .Operation<&RogueEngine::DropItem2>("DropItem2");
}

// --- what the script host serves of a run ---

// Every call counts as a draw, also when it leaves no choice.
int Rand(int max) {
  // Held by reference, because the draw must move the run's own state; a copy would give the same
  // number again at the next call.
  Random::RandomXS& random = RogueDataManager::Random();
  // With max 1 the result can only be 0, so the number is drawn for the count and thrown away.
  // NextUInt32 raises baseCounter, and a generator rebuilt from a seed and a count must have made
  // as many draws to arrive at the same state.
  if (max == 1) random.NextUInt32();
  // The upper bound is not reached: Rand(6) gives 0 to 5.
  return random.RangeInt(0, max);
}

// The scene waits as many seconds as the function gives.
void DoCommand(engine::Function func) {
  // The function is captured by value. The helper may keep the command after DoCommand has
  // returned, and a reference to the parameter would then dangle.
  COMMAND::Helper::Do([func] {
    const engine::Value seconds = func({});
    // A script number arrives either as a real or as a whole number, so both are tried: 1.5 is
    // found here, 2 in the next step.
    if (const auto* real = std::get_if<double>(&seconds.content)) return float(*real);
    const auto* whole = std::get_if<int64_t>(&seconds.content);
    // Anything else, such as nothing returned at all, means no wait. The conditional makes the 0 a
    // float, which matters because both returns of the lambda must have the same type.
    return whole ? float(*whole) : 0;
  });
}

// Where the player stands.
void PlayEffect(std::string messageId, std::optional<std::string> effectName,
                std::optional<std::string> soundName, float delay) {
  COMMAND::DATA command{MessageCode(messageId)};
  // Needs a run in progress: unlike Engine, this asks for the instance without testing
  // HasInstance. The position is read when the script calls, not when the scene plays the command.
  command.fromPosition = RogueEngine::Instance().playerManager->playerClass.position;
  // Effect and sound are both optional, so a script can ask for either alone. The strings are
  // moved because the parameters are not used again.
  command.obj = ShowEffectParam{std::move(effectName), std::move(soundName), delay, std::nullopt};
  // The command is moved away here, so its fields have to be complete before this line.
  COMMAND::Helper::Add(std::move(command));
}

void RegisterScriptServices() {
  // These names belong to the script host's service table and not to a RogueLib class, so they
  // carry no prefix. The table holds function addresses, which is why the three are free functions
  // and look up the run themselves at each call.
  ScriptMachine::Services()
      .Operation<&Rand>("Rand")
      .Operation<&DoCommand>("DoCommand")
      .Operation<&PlayEffect>("PlayEffect");
}

}  // namespace

// The one entry point of these registrations; a new group of script names takes effect only once
// its function is called from here.
void RegisterCore() {
  RegisterDirections();
  RegisterCells();
  RegisterCommands();
  RegisterRules();
  // CharacterData, and InputManager below, bring their own Register functions, so their script
  // names are kept with the classes and not in the functions above. CharacterType has already been
  // registered by RegisterRules at this point.
  CharacterData::Register();
  RegisterItems();
  InputManager::Register();
  RegisterEngine();
  RegisterScriptServices();
}

}  // namespace RogueLib
