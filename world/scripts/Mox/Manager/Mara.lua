-- Mara, the guide: how the player talks to her once she has come to his home, her race there, and what she says at her own home.
local Calls = require 'Mox/Manager/Calls'
local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'
local Follower = require 'Mox/GUI/Hud/Follower'
local Routines = require 'Mox/Utils/Routines'
local Use = require 'Mox/GUI/Hud/Use'
local Guide = Mox.Controller.GuideController

local Mara, Neighbour, Wave, Released, Held = 14900001, 14900002, 7002, 0, 1
local Race, CountSeconds, RaceSeconds, Lamp, Reach = 1, 3, 8, Engine.Vector3.New(3, 0, -13), 2.5
local Go, Won, Lost = 52403, 52404, 52405

local isTalking, race, mark, lamp

-- Nothing opens by itself while "currentMiniGameId" is set.
local function finish()
  if mark then mark:Destroy() end
  if lamp then lamp:Destroy() end
  mark, lamp, Data.currentMiniGameId = nil, nil, 0
end

local function giveUp()
  Routines.Stop(race)
  finish()
end

Use.people[Mara] = function()
  giveUp()
  local step = Guide.Instance:GetCurrentGuideData()
  local arrival, offers, offersAfterRace, others, othersAfterRace = table.unpack(Config.NormalNpc[Mara].Dialog)
  if not step or step.guideType ~= Jq.ConfigGen.GoalKind.LayOut then offers, offersAfterRace = others, othersAfterRace end
  Mox.GUI.GuiMgr.Instance.activeNpcId, isTalking = Mara, true
  Guide.Instance:SetStateConversation(Held, Mara)
  local mara = Data:GetNpcUnitByStaticId(Mara)
  mara.AnimationControl:FadeOrStopAction(Wave, 0, true)
  mara:ForceChangeFaceDirection(Data.myPlayerUnit.LocalPosition)
  -- If the hero was already beside her when she started walking, she hasn't noticed him yet.
  mara:SetTarget()
  Mox.Utils.GuiUtils.ShowDialog(step and step.configId == Mara and arrival or Data.IsMiniGamePassed and offersAfterRace or offers or arrival)
end

Use.people[Neighbour] = function()
  Mox.GUI.GuiMgr.Instance.activeNpcId = Neighbour
  Mox.Utils.GuiUtils.ShowDialog(Config.NormalNpc[Neighbour].Dialog[1])
end

local function isAt(place)
  local hero = Data.myPlayerUnit
  return hero and Engine.Vector3.Distance(hero.LocalPosition, place) < Reach
end

local function run()
  -- The dialogue's last row starts the race, but only after the dialogue has closed.
  coroutine.yield()
  if Data.currentMiniGameId ~= Race then return end
  Calls.Say(Go)
  -- The clock starts with the hero's first step, or once the player has had time to read Mara's words.
  Routines.WaitFor(function() return not Data.myPlayerUnit.Stands end, CountSeconds)
  local mara, hasTurned, start = Data:GetNpcUnitByStaticId(Mara), false, Engine.Clock.RealNow
  lamp = Engine.SceneObject.New('Turn')
  lamp.Transform.Position = Lamp
  mark = Follower.New('RaceMark', lamp.Transform, function() end)
  local function elapsed() return Engine.Clock.RealNow - start end
  Data.IsMiniGamePassed = Routines.WaitFor(function()
    if not hasTurned and isAt(Lamp) then
      hasTurned = true
      mark:Follow(mara.PlayerObj)
    end
    if mark.view then
      mark.view:Text('Row/Where', hasTurned and T'Back to Mara' or T'Round the lamp')
      mark.view:Text('Row/Left', ('%.1f'):format(math.max(0, RaceSeconds - elapsed())))
    end
    return hasTurned and isAt(mara.LocalPosition)
  end, RaceSeconds)
  finish()
  if Data.IsMiniGamePassed then DisplayMessages.ShowMessageContent(T('Your time: %s seconds', ('%.1f'):format(math.min(elapsed(), RaceSeconds)))) end
  Calls.Say(Data.IsMiniGamePassed and Won or Lost)
end

Messages.AddMessageListener(Events.DIALOG_HIDE, function()
  if not isTalking then return end
  isTalking = false
  Guide.Instance:SetStateConversation(Released, Mara)
  race = Routines.Start(run)
end)

require('Mox/Manager/PlaceChange').Clears(function()
  -- If a change of place closes a dialogue, no event says so.
  isTalking = false
  giveUp()
end)
