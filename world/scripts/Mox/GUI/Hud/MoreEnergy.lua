-- The plus button beside the energy. It offers a new player free energy a few times, and later tea for gold.
local Energy = require 'Mox/GUI/Hud/Energy'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'
local View = require 'Mox/GUI/Engine/View'
local GameConfig = Jq.ConfigGen.GameConfig

local Tea = 7201

local M = require('Mox/GUI/Engine/Piece').Define()

function M.Ask()
  local has, most = Energy.Get()
  if has >= most then return DisplayMessages.ShowMessageContent(T'You\'re already rested') end
  local free = GameConfig.ManualFreeEnergyTimes - Data.GetEnergyByTutorialTime
  if free > 0 then
    local text = T('Take a breather and get %d energy back? Free breathers left: %d.', math.min(GameConfig.ManualFreeEnergyNum, most - has), free)
    return MessageBox.Ask(T'Energy', text, T'Take it', function() Data:SendMessageGetTutorialEnergy() end)
  end
  local tea = Config.Item[Tea]
  if not tea then return DisplayMessages.ShowMessageContent(T'Running saves time but costs energy. Energy comes back by itself.') end
  local text = T('%s gives you %d energy for %d gold.', View.Say(tea.Name), math.min(Config.Consumable[tea.RelatedId].Energy, most - has), tea.Cost)
  MessageBox.Ask(T'Energy', text, T'Buy', function() Data:SendBuyVitalityMessage(Tea, 1, tea.Cost) end)
end

function M:Build(view) view:Click('', M.Ask) end

return M
