-- If a key's button belongs to a window that isn't open, tells the player where the key works.
local Items = require 'Mox/GUI/Items'

local M = require('Mox/GUI/Engine/Piece').Define()

local function isNotBuilding() return not Mox.Build.BuildModeMgr.Instance.InBuildMode end
local function isRiding() return Data.myPlayerUnit and Data.myPlayerUnit.IsRideOn end
local idle = {
  { key = ('r'):byte(), isIdle = isNotBuilding, text = T'R turns furniture while you build at home' },
  { key = ('f'):byte(), isIdle = isRiding, text = T'Press E to get off, E again, then F' },
  { key = ('f'):byte(), text = T'Click your dog or motorbike, then press F in its window' },
}

function M:Update()
  if not Engine.Keys.AnyPressed or not Mox.Manager.Road.LeadsToHud then return end
  for _, answer in ipairs(idle) do
    if (not answer.isIdle or answer.isIdle()) and Engine.Keys.Take(answer.key, 'tells why not') then Items.Tell(answer.text) end
  end
end

return M
