-- The recipes. The player learns one for points, and can then make its product from the materials in his bag.
local Goal = require 'Mox/GUI/Hud/Goal'
local Items = require 'Mox/GUI/Items'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local Sounds = require 'Mox/Manager/Sounds'
local Theme = require 'Mox/GUI/Engine/Theme'
local View = require 'Mox/GUI/Engine/View'
local HeroMgr = Mox.Manager.HeroMgr

local Learn, Make, Forget = 1, 2, 3    -- the server's numbers for these actions
local HatLesson, OpenRecipes = 12800012, 5101
local lists = { 'BluePrintList', 'BPWeaponList', 'BPEquipList', 'BPBuildingList' }

local M = require('Mox/GUI/Engine/Window').Define()

local function points(count) return T(count == 1 and T'%s point' or T'%s points', count) end

local inChests = {}   -- how many pieces of each item were in the chests at the last refresh

-- The recipe's materials, whether the bag has them all, and whether the missing ones are in the chests at home.
local function materials(recipe)
  local needs, hasAll, hasAtHome = {}, true, true
  for i, item in ipairs(recipe.Raw) do
    local has, needed = Items.Count(item), recipe.Num[i]
    needs[i] = { item = item, text = has .. '/' .. needed, color = has < needed and 'bad' or nil }
    hasAll = hasAll and has >= needed
    hasAtHome = hasAtHome and has + (inChests[item] or 0) >= needed
  end
  return needs, hasAll, hasAtHome
end

-- What the product does for the hero, or its description if it has no values.
local function use(item)
  local gains = Items.Gives(item)
  return gains ~= '' and gains or View.Say(Config.Item[item].Desc)
end

-- What the player can do with the recipe, whether he can do it now, and a note with its colour.
local function standing(entry)
  local recipe = Config.Blueprint[entry.m_ItemID]
  if entry.m_IsUnocaked then
    if Mox.Manager.FurnitureMgr.Instance:HasAll(recipe.ProductId) then return Make, false, T"You can't have more of these", 'warning' end
    local _, hasAll, hasAtHome = materials(recipe)
    if not hasAll and hasAtHome then return Make, false, T'The rest lies in your chests at home', 'warning' end
    return Make, hasAll, use(recipe.ProductId), 'dim'
  end
  -- For a recipe that can't be learned yet: the condition, and what the product is good for.
  local function tell(condition, color) return Theme.Paint(color, condition) .. '    ' .. use(recipe.ProductId) end
  if Items.Hero().level < recipe.UnlockNum then return Learn, false, tell(T('From level %s', recipe.UnlockNum), 'warning'), 'dim' end
  local canPay = Data.myProfile.bluePrintPoint >= recipe.Points
  return Learn, canPay, tell(T('Learn it for %s', points(recipe.Points)), canPay and 'good' or 'warning'), 'dim'
end

local function howMany(item)
  local count, stacks = 0, Mox.Game.PlayerItemManager.Instance.PackItems
  for i = 0, #stacks - 1 do count = count + (stacks[i].m_ItemID == item and stacks[i].m_ItemCount or 0) end
  return count
end

function M:Build(view)
  self.tab = 1
  view:Tabs('Tabs', function(tab)
    self.tab, self.chosen = tab, nil
    self:Refresh(view)
    view:ScrollToTop('List')   -- so that the newly chosen recipe can be seen
  end)
  view:Click('Forget', function()
    local cost = Jq.ConfigGen.GameConfig.ResetBlueprintCost
    MessageBox.Ask(T'Forget all', cost > 0 and T('You get your points back, for %s gold.', cost) or T'You get your points back.', T'Forget',
      function() HeroMgr.Instance:SendBluePrintMessage(0, Forget) end)
  end)
  self:Listen(Events.MESSAGE_RESET_COMMON_BAG_CELL, function()
    if not self.making or howMany(self.making.item) <= self.making.had then return end
    self.making = nil
    Sounds.Play('craft_success')
    Sounds.Say('voice_craft_success', 10)
  end)
  self:On(Events.BC_MESSAGE_BLUE_OPERATION_CALLBACK, Events.PLAYER_BLUEPRINTS_CHANGE, Events.PLAYER_INFO_CHANGE)
end

-- Chooses the recipe with which it is opened, or else that of the player's goal. Without either the list begins at its top: E makes what is
-- chosen, so that has to be in view.
function M:Open(recipe)
  Mox.Tutorial.TutorialSystem.Instance:OnTutorialTrigger(HatLesson, OpenRecipes)
  local product = recipe and Config.Blueprint[recipe].ProductId or Goal.ToMake()
  if product then self.view:ChooseTab('Tabs', 1) end
  self.chosen = nil
  self.view:ScrollToTop('List')
  local entries = HeroMgr.Instance.BluePrintList
  for i = 0, #entries - 1 do
    local id = entries[i].m_ItemID
    if Config.Blueprint[id].ProductId == product then
      self.chosen = id
      self.view:ScrollTo('List', i + 1)
    end
  end
end

function M:Refresh(view)
  local entries, chosen, hasSpent = HeroMgr.Instance[lists[self.tab]], nil, false
  inChests = Items.InChests()
  for i = 0, #entries - 1 do
    if not chosen or entries[i].m_ItemID == self.chosen then chosen = entries[i] end
    hasSpent = hasSpent or entries[i].m_IsUnocaked and Config.Blueprint[entries[i].m_ItemID].Points > 0
  end
  view:List('List', entries, function(row, entry)
    local recipe = Config.Blueprint[entry.m_ItemID]
    local _, _, note, color = standing(entry)
    local owned = howMany(recipe.ProductId)
    row:Icon('Product', Config.Item[recipe.ProductId].Icon)
    row:Text('Name', Items.Name(recipe.ProductId) .. (owned > 0 and '  (' .. T('%s in the bag', owned) .. ')' or ''), entry.m_IsUnocaked and 'text' or 'dim')
    row:Text('Note', note, color)
    row:Repeat('Materials', (materials(recipe)), function(slot, need) slot:Slot('', need) end)
    row:Chosen('', entry.m_ItemID == chosen.m_ItemID)
    row:Click('', function() self.chosen = recipe.Id; self:Refresh(view) end)
  end)
  view:Text('Points', T('%s. Every level brings more.', points(Data.myProfile.bluePrintPoint)))
  view:Show('Forget', hasSpent)
  view:Show('Main', chosen)
  if not chosen then return end
  local deed, isPossible = standing(chosen)
  view:Text('Main', deed == Make and T'Make' or T'Learn')
  view:Text('Main/Note', Items.Name(Config.Blueprint[chosen.m_ItemID].ProductId))   -- the recipe's row in the list may not be in view
  view:Usable('Main', isPossible)
  view:Click('Main', function()
    local product = Config.Blueprint[chosen.m_ItemID].ProductId
    self.making = deed == Make and { item = product, had = howMany(product) } or nil
    HeroMgr.Instance:SendBluePrintMessage(chosen.m_ItemID, deed)
  end)
end

return M
