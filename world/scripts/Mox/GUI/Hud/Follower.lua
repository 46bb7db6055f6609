-- A copy of a small template that stays over an object in the scene. Calls made while the template is still loading are carried out afterwards.
local View = require 'Mox/GUI/Engine/View'
local Routines = require 'Mox/Utils/Routines'
local GuiMgr, Anchor, TargetPosition = Mox.GUI.GuiMgr, Mox.GUI.AnchorType, Mox.GUI.HUD.TargetPosition

local M = {}

-- "view" is nil until the template has loaded. It is nil again after a log-out, which destroys the interface, while scripts still hold their followers.
function M:__index(name)
  if name ~= 'view' then return M[name] end
  return self.made and Engine.Life.Alive(self.made.go) and self.made or nil
end

-- ready(view) is called once, when the template has loaded and can be filled.
function M.New(template, node, ready)
  local self = setmetatable({ node = node }, M)
  local load = Mox.Engine.ResourceMgr.Instance:Load('Res/Prefab/GUI/' .. template .. '.prefab', typeof(Engine.SceneObject), true)
  Routines.Start(function()
    Routines.WaitFor(function() return load.isDone end)
    if self.gone or not load.Resource then return end
    local go = load.Resource:Clone(GuiMgr.Instance:GetAnchor(Anchor.Center))
    go:GetComponent(typeof(TargetPosition)).target = self.node
    self.made = View.New(go)
    ready(self.made)
  end)
  return self
end

function M:Follow(node)
  if self.node == node then return end
  self.node = node
  if self.view then self.view.go:GetComponent(typeof(TargetPosition)).target = node end
end

function M:Destroy()
  self.gone = true
  if self.view then self.view.go:Destroy() end
end

return M
