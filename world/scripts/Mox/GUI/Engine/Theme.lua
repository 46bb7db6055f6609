-- The colours of world/panels/theme.json: Theme.accent is a Color; Theme.Paint('accent', 'text') gives the text a colour mark.
local hex = require 'Mox/Generated/Colors'

local function known(name) return hex[name] or Blame("the theme has no colour '" .. tostring(name) .. "'") end

local M = {}

function M.Paint(name, text) return '[' .. known(name) .. ']' .. text .. '[-]' end

return setmetatable(M, { __index = function(_, name)
  M[name] = Engine.Color.Parse(known(name))
  return M[name]
end })
