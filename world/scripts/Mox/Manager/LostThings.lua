-- What the hero has left where he fell.
local View = require 'Mox/GUI/Engine/View'
local Data, PickBodyMgr = Mox.Engine.GameDataMgr.Instance, Mox.Manager.PickBodyMgr

local M = {}

-- Until when it is safe from others, in seconds since 1970; nil if nothing lies in that raid.
function M.SafeUntil(raid)
  local window = raid and PickBodyMgr.Instance:GetPickBodyDataByRaidId(raid)
  return window and window.endTime
end

function M.TimeLeft(raid)
  local left = math.max(0, M.SafeUntil(raid) - math.floor(Data:GetClientSeconds()))
  return left < 3600 and View.Minutes(left) or Mox.Utils.TimeUtils.GetTimeDesc(left)
end

return M
