-- The recipes. The player learns one by spending points, and can then make its product from the materials in his bag.
local Items = require 'Mox/GUI/Items'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Sounds = require 'Mox/Manager/Sounds'
local Theme = require 'Mox/GUI/Engine/Theme'
local View = require 'Mox/GUI/Engine/View'
local Goal, HeroMgr = Mox.Controller.Goal, Mox.Manager.HeroMgr

local Learn, Make, Forget = 1, 2, 3    -- the server's numbers for these actions
local Equipment = 2                    -- the category of clothes, weapons and tools
local Need = '1000168'                 -- the text "You need: …"
-- The lessons that ask the player to open the recipes, and their steps for that.
local lessons = { [12800012] = 5101, [12800014] = 5121, [12800015] = 5131, [12800017] = 5133, [12800019] = 5135 }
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

-- The reason why the player can't have any more of this furniture; nil if he can.
local function tooMany(recipe)
  return Mox.Manager.FurnitureMgr.Instance:HasAll(recipe.ProductId) and T"You can't have any more of this kind" or nil
end

-- What the player can do with the recipe, whether he can do it now, and a note with its colour.
local function standing(entry)
  local recipe = Config.Blueprint[entry.m_ItemID]
  if entry.m_IsUnocaked then
    if tooMany(recipe) then return Make, false, tooMany(recipe), 'warning' end
    local _, hasAll, hasAtHome = materials(recipe)
    if not hasAll and hasAtHome then return Make, false, T'The rest is in your chests at home', 'warning' end
    return Make, hasAll, use(recipe.ProductId), 'dim'
  end
  -- For a recipe that can't be learned yet: the condition, and what the product does.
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

-- Whether the player already has such a piece of equipment, and probably doesn't want a second one.
local function hasPiece(item) return Config.Item[item].Categry == Equipment and (howMany(item) > 0 or Items.Hero():HasEquip(item)) end

-- How likely it is that the player is looking for this recipe. The best guess is what he needs next ("wanted"), then the recipe he last clicked, something he
-- doesn't have and can make now, and something he doesn't have and could make later.
local function likelihood(entry, wanted, last)
  local product = Config.Blueprint[entry.m_ItemID].ProductId
  if product == wanted then return 5 end
  if hasPiece(product) then return 0 end
  if entry.m_ItemID == last then return 4 end
  local deed, isPossible = standing(entry)
  if deed == Learn or howMany(product) > 0 then return 1 end
  return isPossible and 3 or 2
end

-- Tells the player why he can't make or learn this yet.
local function whyNot(entry)
  local recipe, missing = Config.Blueprint[entry.m_ItemID], {}
  if not entry.m_IsUnocaked then
    return Items.Hero().level < recipe.UnlockNum and T('From level %s', recipe.UnlockNum) or T('Learn it for %s', points(recipe.Points))
  end
  if tooMany(recipe) then return tooMany(recipe) end
  for i, need in ipairs((materials(recipe))) do
    if need.color then missing[#missing + 1] = Items.Name(recipe.Raw[i]) .. ' ' .. need.text end
  end
  return View.Say(Need, table.concat(missing, ', '))
end

-- Asks the player whether he wants to forget his recipes and get the points back.
function M.Ask()
  local cost = Jq.ConfigGen.GameConfig.ResetBlueprintCost
  MessageBox.Ask(T'Forget all', cost > 0 and T('You get your points back for %s gold.', cost) or T'You get your points back.', T'Forget',
    function() HeroMgr.Instance:SendBluePrintMessage(0, Forget) end)
end

function M:Build(view)
  self.tab = 1
  view:Tabs('Tabs', function(tab)
    self.tab = tab
    self:Refresh(view)
    self:Preselect(Goal.ToMake)
    self:Refresh(view)
  end)
  view:Click('Forget', function() PanelMgr.CheckShow(Mox.GUI.PanelId.RESET_POINT) end)
  self:Listen(Events.MESSAGE_RESET_COMMON_BAG_CELL, function()
    if not self.making or howMany(self.making.item) <= self.making.had then return end
    self.making = nil
    Sounds.Play('craft_success')
    Sounds.Say('voice_craft_success', 10)
  end)
  self:On(Events.BC_MESSAGE_BLUE_OPERATION_CALLBACK, Events.PLAYER_BLUEPRINTS_CHANGE, Events.PLAYER_INFO_CHANGE)
end

-- Selects the recipe that the player is most likely looking for, and scrolls to it.
function M:Preselect(wanted)
  local entries, most = HeroMgr.Instance[lists[self.tab]], -1
  self.chosen = nil
  self.view:ScrollToTop('List')
  for i = 0, #entries - 1 do
    local worth = likelihood(entries[i], wanted, self.last)
    if worth > most then self.chosen, most, self.row = entries[i].m_ItemID, worth, i + 1 end
  end
  if self.chosen then self.view:ScrollTo('List', self.row) end
end

-- If the window is opened with a recipe, it shows that one.
function M:Open(recipe)
  for lesson, step in pairs(lessons) do Mox.Tutorial.TutorialSystem.Instance:OnTutorialTrigger(lesson, step) end
  local wanted = recipe and Config.Blueprint[recipe].ProductId or Goal.ToMake
  if wanted ~= 0 then self.view:ChooseTab('Tabs', 1) end
  self:Preselect(wanted)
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
    row:Text('Name', Items.Name(recipe.ProductId) .. (owned > 0 and '  (' .. T('%s in your bag', owned) .. ')' or ''), entry.m_IsUnocaked and 'text' or 'dim')
    row:Text('Note', note, color)
    row:Repeat('Materials', (materials(recipe)), function(slot, need) slot:Slot('', need) end)
    row:Chosen('', entry.m_ItemID == chosen.m_ItemID)
    row:Click('', function()
      self.chosen, self.last = recipe.Id, recipe.Id
      self:Refresh(view)
    end)
  end)
  local left = points(Data.myProfile.bluePrintPoint)
  view:Text('Points', Items.Hero().nextLvExp > 0 and T('%s. You get more with every level.', left) or left)
  view:Show('Forget', hasSpent)
  view:Show('Main', chosen)
  if not chosen then return end
  local deed, isPossible = standing(chosen)
  local hasOne = deed == Make and hasPiece(Config.Blueprint[chosen.m_ItemID].ProductId)
  view:Text('Main', hasOne and T'Craft another' or deed == Make and T'Craft' or T'Learn')
  view:Text('Main/Note', Items.Name(Config.Blueprint[chosen.m_ItemID].ProductId))   -- since the recipe's row in the list may be out of view
  view:Usable('Main', isPossible, whyNot(chosen))
  view:ClickOnce('Main', function()
    local product = Config.Blueprint[chosen.m_ItemID].ProductId
    self.making = deed == Make and { item = product, had = howMany(product) } or nil
    HeroMgr.Instance:SendBluePrintMessage(chosen.m_ItemID, deed)
  end, hasOne and T'You already have one. Click to craft another.')
end

return M
