-- What a developer gets: the GM panel, the quick start into a raid, and scenes that change by themselves.
local Events = require 'Mox/Generated/EventConstants'
local Ids = require 'Mox/Generated/Ids'
local Messages = require 'Mox/Manager/MessageManager'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local quick = require 'Mox/Manager/LuaDataManager'
local data, map, raids = Mox.Engine.GameDataMgr.Instance, Mox.Manager.WorldMapMgr, Mox.Manager.RaidManager

local StaySeconds, Walk = 3, 2

local function logIn()
  Routines.WaitFor(function() return Mox.Manager.PanelManager.IsPanelOpened(PanelMgr.LOGIN) end)
  if quick.quickLoginPlayer ~= '' then data:SetLoginUid(quick.quickLoginPlayer) end
  data:SetClientConnect()
  data:Login(true, false)
end

-- The server lets nobody in who has not come over the map.
local function goOn(raid)
  if data.CurrentRaidId == raid then return true end
  if data.CurrentRaidId ~= Ids.Raid.World then return raids.Instance:TryEnterRaid(Ids.Raid.World) end
  local city = 'CITY_TYPE_RAID_' .. raid
  if map.Instance:GetCurrentCityName() ~= city then map.Instance:BeginGoToRaid(city, Walk) end
  if Routines.WaitFor(function() return map.Instance:GetCurrentCityName() == city end, 10) then raids.Instance:TryEnterRaid(raid)
  else LogError('the quick start found no way to raid ' .. raid) end
  return true
end

local function arrived()
  if data.devProfile.isTestAttribute then PanelMgr.CheckShow(Mox.GUI.PanelId.GM) end
  if quick.quickLoginRaid and goOn(quick.quickLoginRaid) then quick.quickLoginRaid = nil end
  if not Mox.GUI.GuiMgr.Instance.autoSwitchScene then return end
  Routines.Wait(StaySeconds)
  raids.Instance:TryEnterRaid(data.CurrentRaidId == Ids.Raid.World and Ids.Raid.Home or Ids.Raid.World)
end

if quick.quickLoginPlayer then Routines.Start(logIn) end
Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function() Routines.Start(arrived) end)
