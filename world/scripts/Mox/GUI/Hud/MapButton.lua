-- Opens the map, and leads back from there.
local Items = require 'Mox/GUI/Items'
local WorldMapMgr = Mox.Manager.WorldMapMgr

local M = require('Mox/GUI/Engine/Piece').Define()

local function goBack()
  local map = WorldMapMgr.Instance
  if map:GetWorldMoveTargetID() >= 0 then return Items.Tell(T'You\'re already travelling. Finish that trip first.') end
  local here = map:GetWorldCity(map:GetCurrentCityName())
  if here then Mox.Manager.RaidManager.Instance:TryEnterRaid(here.raidId) end
end

function M:Build(view)
  view:Click('', function()
    if Data.CurrentRaidId == Ids.Raid.World then goBack() else Mox.Manager.GatherMgr.Instance:GoToWorld() end
  end)
end

return M
