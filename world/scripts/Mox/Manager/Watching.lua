-- A player whose hero has died can watch the members of his clan who are still alive in the same place. A click switches to the next one. He also sees
-- creatures that are hidden from them, such as a hazecat in its haze, and can warn them.
local Routines = require 'Mox/Utils/Routines'
local ClanMgr = Mox.Manager.ClanMgr

local WATCHING = 37   -- the state of a unit that is only watching

local M = {}
local task

-- The list of members to watch. The first entry stands for the player himself, and is empty.
local function seats()
  local team, clan = { Jq.Game.WildTeamMember.New() }, ClanMgr.Instance.MyClanInfo
  for i = 0, clan and clan.ClanMembersList.Count - 1 or -1 do
    local member = clan.ClanMembersList[i]
    local unit = member.uid ~= Data.myId and Data:GetPlayerUnit(member.uid)
    if unit and unit.CanUseRes and not unit.IsDead then
      local seat = Jq.Game.WildTeamMember.New()
      seat.Pid, seat.Name = unit.Pid, member.name
      team[#team + 1] = seat
    end
  end
  return team
end

local function reveal()
  local ids, units = {}, Data.playerUnits:GetUnits()
  for i = 0, #units - 1 do ids[#ids + 1] = units[i].Pid end
  Data.visibleHiddens = ids
end

-- The buttons for what only a living hero can do.
local function showHands(on)
  local hands = Engine.Scenes.Find('Hud/Hands', true)
  if hands then hands:SetActive(on) end
end

function M.IsPossible() return not task and #seats() > 1 end

-- Calls changed(name) with the name of the member being watched, or nil when nobody is left alive.
function M.Start(changed)
  local watched
  Data.teamMenberData = seats()
  Data:OpenDeadViewModel(true, false)
  showHands(false)
  Data.myPlayerUnit.ClientData:SetState(WATCHING, true)
  Data:CheckNextViewTeamMenber(true)
  task = Routines.Start(function()
    while true do
      local team = Data.teamMenberData
      local seat = team[Data.deadViewTeamIndex - 1]
      local unit = seat and Data:GetPlayerUnit(seat.Pid)
      if not unit or unit.IsDead then
        Data.teamMenberData = seats()
        if Data.teamMenberData.Length < 2 then return changed(nil) end
        Data:CheckNextViewTeamMenber(true)
      elseif watched ~= seat.Pid then
        watched = seat.Pid
        changed(seat.Name)
      end
      reveal()
      coroutine.yield()
    end
  end)
end

function M.Stop()
  if not task then return end
  Routines.Stop(task)
  task = nil
  Data:OpenDeadViewModel(false, true)   -- the interface stays hidden until the hero is alive again
  showHands(true)
  Data.teamMenberData, Data.visibleHiddens = nil, nil
  local hero = Data.myPlayerUnit
  if not hero then return end
  hero.ClientData:SetState(WATCHING, false)
  if Data.cameraManager then Data.cameraManager.viewTarget = hero.PlayerObj end
end

return M
