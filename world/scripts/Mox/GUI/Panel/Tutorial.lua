-- Shows the steps of a tutorial. The mask only covers the screen while the step's control is there, so that the player never gets stuck.
local Theme = require 'Mox/GUI/Engine/Theme'
local View = require 'Mox/GUI/Engine/View'
local Tutorials, State = Mox.Tutorial.TutorialSystem, Mox.Tutorial.TutorialState.eTutorialState
local Unasked, WindowCover = Mox.Manager.Unasked, Mox.Manager.WindowCover

local Patience = 4   -- seconds that a control may be missing before the tutorial is cancelled
local AnyWhere, Darkness = 2, 0.5
local Low, LowMargin = 2, 560   -- where the advice goes if there is a window in the middle

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  self.mask = view:Component('Mask', Mox.Tutorial.TutorialMask)
  view:Click('Skip', function() self:Close() end)
  -- Sent when the player has done what the step asks for, however he did it.
  self:Listen(Events.BC_MESSAGE_TUTORIAL_EVENTTRIGGER, function() self:Finish() end)
end

function M:Open(step)
  if not step then return self:Close() end
  self.step, self.hasBegun = step, false
  self:Lift()
end

-- When the panel closes, the tutorial is over.
function M:Closed()
  self:Lift()
  self.mask:LetGo()
  Tutorials.Instance:Clear()
end

function M:Lift()
  self.isShown, self.isFound, self.missing = false, false, 0
  self.mask:UnRegisterEvent()
  self.mask:OnCancleEvent()
  self.view:Show('Lesson', false)
end

function M:Finish()
  self:Lift()
  self.step.TutorialState.State = State.OnStepFinished
  self.step:OnFinished()
end

function M:Begin(row, controls)
  local function done() self:Finish() end
  self.isShown, self.hasBegun = true, true
  self.step:OnInitSuccess()
  self.view:Show('Lesson', true)
  Mox.Utils.GuiUtils.PlayTweenForward(self.view:Component('Lesson', Engine.TweenAlpha), true)
  self.view:Text('Advice/Text', View.Say(row.Description))
  -- Otherwise, a click meant for the game could end the lesson unread.
  if tonumber(row.CompleteModel) == AnyWhere then Engine.Sight.NoteCome(self.view.go) end
  self.view:Component('Advice', Engine.Widget).Margins = Engine.Vector4.New(0, 0, 0, row.character_location == Low and LowMargin or 0)
  self.view:Component('Mask', Engine.Picture).Color = Theme.night:WithAlpha(row.HasMask and Darkness or 0)
  self.mask:RegisterEvent(done, nil, done)
  self.mask.PointDirect = row.PointDirect
  local width, height = (row.ControlSize or ''):match('^(%d+);(%d+)$')
  self.mask.ControlSize = Engine.Vector2.New(tonumber(width) or 0, tonumber(height) or 0)
  self.mask:InitMasks(tonumber(row.CompleteModel) or AnyWhere, controls)
  self.step.TutorialState.State = State.OnStepBegan
end

-- The controls of the step; nil while one of them is missing or covered.
local function controlsOf(row, mask)
  local controls = {}
  for name in row.ControlName:gmatch('[^;]+') do
    local control = Engine.Scenes.Find(name)
    if not control or not mask:Reaches(control.transform) then return nil end
    controls[#controls + 1] = control.transform
  end
  return controls
end

-- Whether there is nothing left to do for the step: for example, clicking the current tab changes nothing.
local function isDone(row, controls)
  local toggle = #controls == 1 and tonumber(row.CompleteModel) ~= AnyWhere and controls[1].gameObject:GetComponent(typeof(Engine.Toggle))
  return toggle and not toggle.CanChange
end

local function goal() return Mox.Controller.GuideController.Instance:GetCurrentGuideData() end

-- A lesson about the Use button waits while the button would do something else, for example because the hero has walked on.
local function isUseMeant(step, row) return row.ControlName ~= 'Hud/Use' or goal():Teaches(step:GetTutorialID()) end

function M:Update()
  local row = self.step.TutorialState and Config.TutorialStep[self.step.StepID]
  if not row or not Tutorials.IsDue(self.step:GetTutorialID()) then return self:Close() end
  -- A lesson that begins without a window waits until the hero has arrived and the player has released his keys.
  local isTime = (self.hasBegun or WindowCover.Shows) and Unasked.MayGoOn(self.id) or Unasked.IsTimeFor(self.id)
  isTime = isTime and isUseMeant(self.step, row)
  local controls = isTime and controlsOf(row, self.mask)
  if controls and isDone(row, controls) then return self:Finish() end
  if self.isShown then
    if not controls then self:Lift() end
  elseif controls then
    -- A window that has just opened doesn't place its controls until the end of the frame.
    if self.isFound then self:Begin(row, controls) end
    self.isFound = true
  -- Time doesn't count while a window covers the control, since the control will be back once the window closes.
  elseif isTime and not WindowCover.Shows then self.missing = self.missing + Engine.Clock.UnscaledDelta end
  if self.missing > Patience then self:Close() end
end

return M
