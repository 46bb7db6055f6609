-- The things that the hero left where he died.
local View = require 'Mox/GUI/Engine/View'
local PickBodyMgr = Mox.Manager.PickBodyMgr

local M = {}

-- The time until which only the player can take his things in a raid, in seconds since 1970; nil if he has none there.
function M.SafeUntil(raid)
  local window = raid and PickBodyMgr.Instance:GetPickBodyDataByRaidId(raid)
  return window and window.endTime
end

local function secondsLeft(raid) return math.max(0, (M.SafeUntil(raid) or 0) - math.floor(Data:GetClientSeconds())) end

function M.AreSafe(raid) return secondsLeft(raid) > 0 end

function M.TimeLeft(raid) return View.ShortTime(Mox.Utils.TimeUtils.GetTimeDesc(secondsLeft(raid))) end

return M
