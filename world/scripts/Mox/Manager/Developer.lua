-- For developers: the GM panel, the quick start into a raid, and a mode that keeps switching between the home and the map.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local quick = require 'Mox/Manager/LuaDataManager'
local raids = Mox.Manager.RaidManager

local StaySeconds = 3

local function logIn()
  Routines.WaitFor(function() return Mox.Manager.PanelManager.IsPanelOpened(PanelMgr.LOGIN) end)
  Data:SetClientConnect()
  Data:Login(true, false)
end

local function arrived()
  if Data.devProfile.isTestAttribute then PanelMgr.CheckShow(Mox.GUI.PanelId.GM) end
  -- The local server has already put the hero into the raid; any other server has to be asked.
  local wanted = quick.quickLoginRaid
  quick.quickLoginRaid = nil
  if wanted and wanted ~= Data.CurrentRaidId then return raids.Instance:TryEnterRaid(wanted) end
  if not Mox.GUI.GuiMgr.Instance.autoSwitchScene then return end
  Routines.Wait(StaySeconds)
  raids.Instance:TryEnterRaid(Data.CurrentRaidId == Ids.Raid.World and Ids.Raid.Home or Ids.Raid.World)
end

if quick.quickLoginPlayer then Routines.Start(logIn) end
Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function() Routines.Start(arrived) end)
