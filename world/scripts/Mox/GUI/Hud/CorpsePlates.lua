-- Countdowns over corpses: how long a dead hero's things are reserved for him or, in a clan's raid, how long until the clan's day ends.
local Follower = require 'Mox/GUI/Hud/Follower'
local View = require 'Mox/GUI/Engine/View'
local GatherMgr = Mox.Manager.GatherMgr

local M = {}
local plates = {}   -- the plate of each corpse, by the corpse's number

local function isOwn(record) return record.uid == Data.myId end

-- Names a corpse after its player; any other box has the name in its table row.
function M.NameOf(record)
  if record.uid == 0 then return View.Say(Config.Gather[record.configId].Name) end
  return isOwn(record) and T'Your things' or T("%s's things", record.uname)
end

local function note(record, time)
  time = time and View.ShortTime(time)
  if Mox.Manager.WorldMapMgr.Instance:IsInClanRaid() then return time and T(record.uid == 0 and T'He\'s back in %s' or T'Gone in %s', time) or '' end
  return time and T(isOwn(record) and T'Safe for %s' or T'Locked for %s', time) or T'Up for grabs'
end

-- Called when the corpse's record has come, and again when its model has loaded.
function M.AddGatherHud(id)
  local corpse = GatherMgr.Instance:GetGatherResByGlobalId(id)
  if plates[id] or not (corpse and corpse._objTransform) then return end
  plates[id] = Follower.New('CorpsePlate', corpse._objTransform, function(view) view:Plain('Name', M.NameOf(corpse.resource)) end)
  plates[id].record = corpse.resource
end

-- Called once a second. time is nil when the countdown has ended.
function M.OnTickGatherHud(id, time)
  local plate = plates[id]
  if plate and plate.view then plate.view:Text('Note', note(plate.record, time)) end
end

function M.RemoveGatherHud(id)
  if plates[id] then plates[id]:Destroy() end
  plates[id] = nil
end

return M
