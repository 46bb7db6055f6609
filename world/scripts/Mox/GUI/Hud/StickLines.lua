-- The settings for the stick, which are stored on this machine.
local GuiMgr = Mox.GUI.GuiMgr

local M = require('Mox/GUI/Engine/Piece').Define()

local function apply()
  local profile, stick = Data.devProfile, GuiMgr.Instance.screenJoystick
  Data:SaveDevProperty()
  if stick then stick:SetJoystickMode(profile.joystickMode, profile.isJoystickDynamic, profile.isJoystickDragMove) end
end

function M:Build(view)
  local profile = Data.devProfile
  view:Tabs('Side', function(side) profile.joystickMode = side; apply() end)
  self.follows = view:Toggle('Follows', function(on)
    if on == profile.isJoystickDynamic then return end
    profile.isJoystickDynamic, profile.isJoystickDragMove = on, on
    apply()
  end)
end

function M:Refresh(view)
  self.follows.Value = Data.devProfile.isJoystickDynamic
  view:ChooseTab('Side', Data.devProfile.joystickMode == 2 and 2 or 1)
end

return M
