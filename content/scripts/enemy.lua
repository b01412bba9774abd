-- How single kinds of monsters behave. A monster with the driver parameter "TYPE:Jelly" calls the
-- functions of the table Jelly; it needs only those that it changes.

Jelly = {}

-- Whoever strikes it without killing it has two of them, until the rest is too small.
function Jelly.AfterAttacked(enemy)
  if enemy.hitPoint > 4 then enemy:Split() end
end
