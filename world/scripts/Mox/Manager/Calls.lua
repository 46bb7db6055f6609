-- What is called to the hero from nearby: rows of the table Dialog, each once in a visit of a place.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local Routines = require 'Mox/Utils/Routines'
local GameDataMgr, Guide = Mox.Engine.GameDataMgr, Mox.Controller.GuideController

local onArrival = { [12700019] = 52401, [12705201] = 52402 }   -- by the step of the guide that is to be done there
local onSight = { [10702005] = 52501 }                         -- by the enemy who has noticed him
local TitleSeconds = 3                                         -- the name of the place shows first

local M = {}
local said, greeting = {}, nil

function M.Say(dialog) Messages.SendMessage(Events.DIALOG_CHAT, dialog) end

local function sayOnce(dialog)
  if not dialog or said[dialog] then return end
  said[dialog] = true
  M.Say(dialog)
end

function M.NoticedBy(unit) sayOnce(onSight[unit.ClientData.SubType]) end

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  said = {}
  Routines.Stop(greeting)
  greeting = Routines.Start(function()
    Routines.Wait(TitleSeconds)
    local step = Guide.Instance:GetCurrentGuideData()
    if step and Config.Guide[step.guideConfigId].TriggerRaidId == GameDataMgr.Instance.CurrentRaidId then sayOnce(onArrival[step.guideConfigId]) end
  end)
end)

return M
