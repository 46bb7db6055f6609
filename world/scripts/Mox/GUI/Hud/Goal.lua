-- Shows the guide's current step, on the HUD and on the map.
local Items = require 'Mox/GUI/Items'
local Pets = require 'Mox/Manager/Pets'
local Plates = require 'Mox/GUI/Hud/CityPlates'
local Theme = require 'Mox/GUI/Engine/Theme'
local View = require 'Mox/GUI/Engine/View'
local Way = require 'Mox/GUI/Hud/Way'
local Guide, Goal, ClanMgr = Mox.Controller.GuideController, Mox.Controller.Goal, Mox.Manager.ClanMgr

local Kind = Jq.ConfigGen.GoalKind
local DoneSeconds = 1.2
local Away = 3   -- the state of a pet that has been sent exploring
local Dog = 10700009   -- the pet that digs

local M = require('Mox/GUI/Engine/Piece').Define()
local copies = setmetatable({}, { __mode = 'k' })
local shown, doneUntil   -- the step on display, and until when it is shown as done
local counted            -- progress of the current step in the last frame

local function refresh()
  for copy in pairs(copies) do
    if Engine.Life.Alive(copy.view.go) then copy:Refresh(copy.view) end
  end
end

-- Whether the thing that the player should set up is still among his deliveries because his bag is full.
local function isWaiting(step)
  if step.guideType ~= Kind.Place or Items.Count(step.configId) > 0 or step.owneNum > 0 then return false end
  local taken, room = Items.Room()
  return taken >= room
end

-- How to get the tool or piece of furniture that the player needs first.
local function wayToGet(item)
  local name = Items.Name(item)
  if Items.Count(item) > 0 then return T('First set this up: %s. Press %s.', name, Theme.Paint('heading', 'B')) end
  if Mox.Manager.FurnitureMgr.Instance:HasAll(item) then
    return T('First upgrade your dog basket to a dog house: press %s and click it.', Theme.Paint('heading', 'B'))
  end
  return T('First craft this: %s. Press %s.', name, Theme.Paint('heading', 'K'))
end

-- For a step that needs the dog while it isn't with the player: how to fetch it.
local function wayToDog()
  local dog, isHome = Mox.Manager.PetMgr.Instance:GetMyPet(Dog), Goal.IsHere(Ids.Raid.Home)
  if not dog then return isHome and Goal.Missing ~= 0 and wayToGet(Goal.Missing) or T'First get a dog: set up a dog house.' end
  if not isHome then return T('First fetch your dog. %s', Way.To(Ids.Raid.Home)) end
  if Mox.Manager.PetTaskMgr.Instance:HaveCanRewardTask() then
    return T('Your pet is back: press %s at its house, then "Collect".', Theme.Paint('heading', 'E'))
  end
  if dog.state == Away then return T'Your dog is out exploring. Wait until it\'s back in its house.' end
  if Pets.Main().petId ~= Dog then return T('First fetch your dog: press %s at its house and choose it there.', Theme.Paint('heading', 'E')) end
  return T('First fetch your dog: press %s beside it, then "Follow me".', Theme.Paint('heading', 'E'))
end

-- What the player has to do next for the step, depending on where the hero is.
local function nextDeed(step)
  local row = Config.Guide[step.guideConfigId]
  if Goal.Waits then return T'First defend this home with your friend.' end
  if Goal.IsToFetchPet then return wayToDog() end
  if Goal.IsToFetchCard then
    return T('You need a card: the Hollow Shaman drops them. %s', Goal.IsElsewhere and Way.To(Goal.RaidId) or View.Say(Config.Guide[step.LeadingStep].Desc))
  end
  -- The step may belong to another place, even if the card still shows it. A step that is about reaching a place explains the way itself.
  if not step:IsSceneGuide() and row.TriggerRaidId ~= 0 and row.TriggerRaidId ~= Data.CurrentRaidId and Goal.IsElsewhere then return Way.To(row.TriggerRaidId) end
  if Goal.Missing ~= 0 then return wayToGet(Goal.Missing) end
  if isWaiting(step) then return T'Your bag is full. Make room and it\'s yours.' end
  if step.guideType == Kind.Belong and ClanMgr.Instance.IsUnlockClan then return T'Click the banner at the edge of the screen to join or create one. A clan of one is enough.' end
  if Goal.IsFavourAsked then return T('The %s over his head means he still needs your help.', Theme.Paint('heading', '!')) end
  if Goal.IsFavourOwed then return T'You\'ll get a reward once you\'ve done what he asks.' end
  return View.Say(row.Desc)
end

-- The functions that the client calls.

function M.UpdateUi(step)
  -- The last step still shows as done for a moment.
  if doneUntil and Engine.Clock.RealNow < doneUntil then return end
  shown, doneUntil = step, nil
  refresh()
end

function M.PlayQuestCompletedEffect()
  doneUntil = Engine.Clock.RealNow + DoneSeconds
  Mox.Engine.AudioManager.Instance:PlayUIAudio('charm')
  refresh()
end

function M.HideUi()
  if not doneUntil then shown = nil end
  refresh()
end

-- Called in every frame, since scripts can change the number without sending an event.
function M.CheckItemIsEnough(step)
  if counted == step.owneNum then return end
  counted = step.owneNum
  refresh()
end

-- Tells the player how to get to the things he left where he died.
local function wayToLostThings(raid)
  if raid ~= Data.CurrentRaidId then return Way.To(raid) end
  return T('Follow the arrows, press %s and take your things.', Theme.Paint('heading', 'E'))
end

-- The piece of the HUD.

function M:Build(view)
  copies[self] = true
  self:On(Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.MESSAGE_HERO_EQUIP_UPDATE, Events.MESSAGE_PICK_BODY_COUNT_DOWN,
    Events.MESSAGE_PET_REFRESH_PET_STATE, Events.MESSAGE_ONE_PET_TASK_UPDATE)
  -- Whenever the HUD returns, every piece of the home sends this in the same frame.
  self:Listen(Events.ADD_FURNITURE, function() self.isStale = true end)
  view:Click('', function()
    Mox.Manager.GuideLineMgr.Instance:ShowGuideEffect()
    Way.Answer(Goal.RaidId, view:Label('How').Text)
  end)
end

function M:OnShow()
  shown, doneUntil = Guide.Instance.ShownStep, nil
  if shown then Guide.Instance:startCheck() else Guide.Instance:endCheck() end
  self:Refresh(self.view)
end

function M:Refresh(view)
  self.isStale = false
  self.lost, self.isElsewhere, self.hasBanner, self.isAsked, self.isOwed, self.waits =
    Goal.RaidOfLostThings, Goal.IsElsewhere, ClanMgr.Instance.IsUnlockClan, Goal.IsFavourAsked, Goal.IsFavourOwed, Goal.Waits
  local isLost = self.lost ~= 0 and not doneUntil
  view:Show('', shown or isLost)
  Plates.SetGoal(Goal.RaidId)
  if isLost then
    view:Sprite('Sign', 'Pin')
    view:Color('Sign', 'accent')
    view:Text('Title', T'Fetch your things', 'bright')
    view:Text('Count', '')
    return view:Text('How', wayToLostThings(self.lost))
  end
  if not shown then return end
  local row = Config.Guide[shown.guideConfigId]
  view:Sprite('Sign', doneUntil and 'Check' or 'Pin')
  view:Color('Sign', doneUntil and 'good' or 'accent')
  view:Text('Title', View.Say(row.Title), doneUntil and 'good' or 'bright')
  view:Text('Count', shown.configNum > 1 and math.min(shown.owneNum, shown.configNum) .. '/' .. shown.configNum or '')
  view:Text('How', doneUntil and View.Say(row.Desc) or nextDeed(shown))   -- nextDeed would already describe the next step
end

function M:Update()
  if self.isStale or self.lost ~= Goal.RaidOfLostThings or self.isElsewhere ~= Goal.IsElsewhere or self.hasBanner ~= ClanMgr.Instance.IsUnlockClan
    or self.isAsked ~= Goal.IsFavourAsked or self.isOwed ~= Goal.IsFavourOwed or self.waits ~= Goal.Waits then self:Refresh(self.view) end
  if not doneUntil or Engine.Clock.RealNow < doneUntil then return end
  M.UpdateUi(Guide.Instance.ShownStep)
end

return M
