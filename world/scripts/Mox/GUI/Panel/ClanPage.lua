-- Reads and fills the part ClanPage, with the name and the rules of a clan. The client knows the rules by the texts of their buttons.
local View = require 'Mox/GUI/Engine/View'
local NeedApply = Mox.Clan.ClanEntryMode.NeedApply

local OnRequest = '1002535'

local M = {}
M.__index = M

local function rule(mode) return mode == NeedApply and View.Say(OnRequest) or T'Open to all' end

function M.New(view)
  local self = setmetatable({ view = view, field = view:Field('Introduction'), mode = 0 }, M)
  view:Tabs('Rule', function(tab) self.mode = tab - 1 end)
  return self
end

function M:Set(introduction, mode)
  self.field.Value = introduction
  self.view:ChooseTab('Rule', mode + 1)
end

function M:Get() return self.field.Value, rule(self.mode) end

return M
