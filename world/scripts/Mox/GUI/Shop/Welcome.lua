local Greetings = require 'Mox/Manager/Greetings'

local keys = {
  { 'W A S D', T'Walk' }, { 'E', T'Gather and use' }, { 'Space', T'Attack' }, { 'I   K', T'Bag, recipes' }, { 'B', T'Build' }, { 'M', T'Map' }, { 'G', T'Shop' },
}

local M = Greetings.Define()

function M:Build(view)
  view:Click('Go', function() self:Close() end)
  view:Repeat('Keys', keys, function(line, key)
    line:Text('Press', key[1])
    line:Text('Does', key[2])
  end)
end

function M:Open() Greetings.CountWelcome() end

return M
