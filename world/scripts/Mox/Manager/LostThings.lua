-- The things that the hero has left where he died.
local View = require 'Mox/GUI/Engine/View'
local Data, PickBodyMgr = Mox.Engine.GameDataMgr.Instance, Mox.Manager.PickBodyMgr

local M = {}

-- Until when nobody else can take them, in seconds since 1970; nil if there are none in that raid.
function M.SafeUntil(raid)
  local window = raid and PickBodyMgr.Instance:GetPickBodyDataByRaidId(raid)
  return window and window.endTime
end

function M.TimeLeft(raid)
  local left = math.max(0, M.SafeUntil(raid) - math.floor(Data:GetClientSeconds()))
  return left < 3600 and View.Minutes(left) or Mox.Utils.TimeUtils.GetTimeDesc(left)
end

return M
