-- Shows the steps of a tutorial. The mask is there only while the step's control is, so that it never shuts the player in.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Theme = require 'Mox/GUI/Engine/Theme'
local View = require 'Mox/GUI/Engine/View'
local Tutorials, State = Mox.Tutorial.TutorialSystem, Mox.Tutorial.TutorialState.eTutorialState
local Id = Mox.GUI.PanelId

local Patience = 4   -- seconds for which a control may be missing before the tutorial is given up
local AnyWhere, Darkness = 2, 0.72

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  self.mask = view:Component('Mask', Mox.Tutorial.TutorialMask)
  view:Click('Skip', function() self:Close() end)
end

function M:Open(step)
  self.step, self.missing = step, 0
  self:Lift()
end

-- However it closes, the tutorial is over.
function M:Closed()
  self:Lift()
  Tutorials.Instance:Clear()
end

function M:Lift()
  self.control, self.isShown = nil, false
  self.mask:UnRegisterEvent()
  self.mask:OnCancleEvent()
  self.view:Show('Lesson', false)
end

function M:Begin(row, control)
  local function done()
    self:Lift()
    self.step.TutorialState.State = State.OnStepFinished
    self.step:OnFinished()
  end
  self.control, self.isShown, self.missing = control, true, 0
  self.step:OnInitSuccess()
  self.view:Show('Lesson', true)
  self.view:Text('Advice/Text', View.Say(row.Description))
  self.view:Component('Mask', Engine.Picture).Color = Theme.night:WithAlpha(row.HasMask and Darkness or 0)
  self.mask:RegisterEvent(done, nil, done)
  self.mask:InitMask(control and control.transform, tonumber(row.CompleteModel) or AnyWhere)
  self.step.TutorialState.State = State.OnStepBegan
end

local function isDue(step)
  local tutorial, guide = Config.Tutorial[step:GetTutorialID()], Mox.Controller.GuideController.Instance:GetCurrentGuideData()
  return tutorial and (tutorial.GuideId == 0 or guide and guide.guideConfigId == tutorial.GuideId)
end

function M:Update()
  local row = self.step.TutorialState and Config.TutorialStep[self.step.StepID]
  if not row or not isDue(self.step) then return self:Close() end
  if self.isShown then
    if row.ControlName ~= '' and not Engine.Scenes.Find(row.ControlName) then self:Lift() end
    return
  end
  if PanelMgr.IsOpen(Id.SWITCHLOADING) or PanelMgr.IsOpen(Id.DIALOG) or PanelMgr.IsOpen(Id.LEVEL_UP_PANEL) then return end
  local control = row.ControlName ~= '' and Engine.Scenes.Find(row.ControlName) or nil
  if control or row.ControlName == '' then return self:Begin(row, control) end
  self.missing = self.missing + Engine.Clock.UnscaledDelta
  if self.missing > Patience then self:Close() end
end

return M
