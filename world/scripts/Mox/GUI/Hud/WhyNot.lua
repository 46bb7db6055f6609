-- Tells the player why a key does nothing now: its button is hidden, or belongs to a window that isn't open.
local Cards = require 'Mox/Manager/Cards'
local Items = require 'Mox/GUI/Items'

local M = require('Mox/GUI/Engine/Piece').Define()

local function isHidden(button) return function() return not Engine.Scenes.Find(button) end end
local function isAway() return Data.CurrentRaidId ~= Ids.Raid.Home end
local function isNotBuilding() return not Mox.Build.BuildModeMgr.Instance.InBuildMode end
local function isFallen() return Data.myPlayerUnit and Data.myPlayerUnit.IsDead end
local function isRiding() return Data.myPlayerUnit and Data.myPlayerUnit.IsRideOn end
local idle = {
  { key = ('x'):byte(), isIdle = isHidden('Hud/Swap'), text = T'You have no second weapon at hand: choose one in your bag' },
  { key = ('q'):byte(), isIdle = isFallen, text = T'You have fallen' },
  { key = ('q'):byte(), isIdle = isHidden('Hud/Eat'), text = T'You have nothing to eat' },
  { key = ('b'):byte(), isIdle = isAway, text = T'You can build only at home' },
  { key = ('r'):byte(), isIdle = isNotBuilding, text = T'R turns furniture while you build at home' },
  { key = ('f'):byte(), isIdle = isRiding, text = T'First press E to get off, then E again, and F' },
  { key = ('f'):byte(), text = T'First press E at your dog or the motorbike, then F' },
}
for number, card in ipairs(Cards.ALL) do
  local key = ('3'):byte() + number
  local function isMissing() return not Cards.Has(card) end
  idle[#idle + 1] = { key = key, isIdle = function() return isMissing() and Cards.AreHeardOf() end,
    text = T'You have no such card: the Hollow Shaman drops them' }
  idle[#idle + 1] = { key = key, isIdle = isMissing, text = T'You have no card for this key yet' }
end

function M:Update()
  if not Engine.Keys.AnyPressed or Mox.Manager.WindowCover.Stays then return end
  for _, answer in ipairs(idle) do
    if (not answer.isIdle or answer.isIdle()) and Engine.Keys.Take(answer.key, 'tells why not') then Items.Tell(answer.text) end
  end
end

return M
