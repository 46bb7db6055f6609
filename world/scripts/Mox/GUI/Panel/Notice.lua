-- A plain window for all panels without a template of their own. It shows the panel's name and what the client has passed.
local View = require 'Mox/GUI/Engine/View'

local M = require('Mox/GUI/Engine/Window').Define()

local function describe(data, gap)
  if type(data) ~= 'userdata' then return View.Say(data) end
  local parts = {}
  for i = 0, #data - 1 do
    local part = describe(data[i], ', ')
    if part ~= '' then parts[#parts + 1] = part end
  end
  return table.concat(parts, gap)
end

function M:Open(data)
  local title = self.view.go.name:gsub('_PANEL$', ''):gsub('_', ' '):lower()
  self.view:Text('Window/Title', title:sub(1, 1):upper() .. title:sub(2))
  self.view:Text('Window/Text', describe(data, '\n'))
end

return M
