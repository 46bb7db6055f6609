local Greetings = require 'Mox/Manager/Greetings'

local keys = {
  { 'W A S D', 'Walk' }, { 'E', 'Gather and use' }, { 'Space', 'Attack' }, { 'I   K', 'Bag, recipes' }, { 'B', 'Build' }, { 'M', 'Map' }, { 'G', 'Shop' },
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
