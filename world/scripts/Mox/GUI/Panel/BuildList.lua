-- The list of build mode. When the player drags a thing out of it, the client takes over and drags it on.
local Costs = require 'Mox/GUI/Panel/BuildCosts'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Goods = require 'Mox/GUI/Items'
local ShowOff = require 'Mox/GUI/Panel/ShowOff'
local View = require 'Mox/GUI/Engine/View'
local BuildModeMgr, Items, LuaUtils = Mox.Build.BuildModeMgr, Mox.Game.PlayerItemManager, Mox.Utils.LuaUtils

local Pieces, Furniture, Drawings = 2, 3, 1   -- the client's modes
local modes = { Pieces, Furniture, Drawings }
local Plan = 7                                -- the category of blueprints among the items
local WantedHere = 2                          -- the value of the guide's column "Instruct" that stands for this list
local materials = { 1001, 1002 }              -- wood and stone
local LowHealth = 0.3
local Gap = 8                                 -- between two things of the list
local Edges, Beside = 48, 150                 -- the width that the list's edges take, without and with the arrows

local M = require('Mox/GUI/Engine/Window').Define()

-- The things that can be built, always in the same order, however many the player has. Furniture that fills several slots of the bag appears only once.
local function wares(mode)
  local items, sorted, known = Items.Instance, {}, {}
  local list = mode == Pieces and items.BuildingItems or mode == Furniture and items.FurnitureItems or items.DrawingItems
  for i = 0, #list - 1 do
    local ware = list[i]
    if mode == Drawings or not known[ware.m_ItemID] then
      sorted[#sorted + 1] = { item = ware.m_ItemID, uuid = ware.m_EquipUUID, held = mode == Furniture and Goods.Count(ware.m_ItemID) or math.max(ware.m_ItemTotalCount, mode == Pieces and 0 or 1) }
    end
    known[ware.m_ItemID] = true
  end
  table.sort(sorted, function(a, b) return a.item < b.item end)
  return sorted
end

-- While the list is open, everything keeps its place, so that the player finds the next
-- thing where he expects it. If all of a thing are used up, it leaves an empty card.
function M:Shelved(mode)
  local shelf, left = self.shelves[mode] or {}, wares(mode)
  local function take(item)
    for i, ware in ipairs(left) do
      if ware.item == item then return table.remove(left, i) end
    end
  end
  for i, ware in ipairs(shelf) do shelf[i] = take(ware.item) or { item = ware.item, held = 0, isGone = true } end
  self.shelves[mode] = table.move(left, 1, #left, #shelf + 1, shelf)
  return shelf
end

function M:Build(view)
  view:Tabs('Tabs', function(tab)
    if not self.isOpen then return end
    self.liked = modes[tab]
    BuildModeMgr.Instance.CurBuildMode = self.liked
    self:Turn(nil)
  end)
  view:Click('Earlier', function() self:Turn(self.page - 1) end)
  view:Click('Later', function() self:Turn(self.page + 1) end)
  view:Click('Done', function() BuildModeMgr.Instance:Leave() end)
  ShowOff.Bind(view, function() self:Refresh(view) end)
  self:On(Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.MESSAGE_BLUE_PRINT_CONDITION_CHANGE, Events.MESSAGE_BUILDINGMENU_REFRESH_HP)
end

-- Shows a page of the list, which holds as many things as fit on the screen. nil stands for the page with the thing that the guide asks for.
function M:Turn(page)
  self.page = page
  self:Refresh(self.view)
end

-- How many columns and rows fit: on an upright screen there is room for a second row.
local function room(view, count)
  local grid, width = view:Component('Wares', Engine.Grid), view:Component('', Engine.Widget).Width
  local needsArrows = count * grid.CellWidth > width - Edges
  local columns = math.floor((width - (needsArrows and Beside or Edges)) / grid.CellWidth)
  return math.max(1, math.min(columns, grid.MaxPerLine)), Mox.GUI.GuiMgr.Instance.IsScreenVertical and 2 or 1
end

-- Whether the plan on the ground already has as many of the item as it needs.
local function isBuilt(item)
  local plan = Mox.Manager.BuildingBlueprintMgr.Instance:GetCurBuildBlueprint()
  local needs = plan and plan:GetNeedConditionLst()
  for i = 0, needs and #needs - 1 or -1 do
    if needs[i].ItemId == item then return needs[i].OwnCnt >= needs[i].NeedCnt end
  end
end

local function isWanted(item) return Mox.Controller.GuideController.Instance:IsTaskRelatedItem(WantedHere, item) and not isBuilt(item) end

function M:OnShelf(view, entries)
  self.columns, self.rows = room(view, #entries)
  self.count, self.room = #entries, self.columns * self.rows
  local last = math.max(0, (#entries - 1) // self.room)
  for i, entry in ipairs(self.page and {} or entries) do
    if isWanted(entry.item) then self.page = self.page or (i - 1) // self.room end
  end
  self.page = math.min(self.page or 0, last)
  for arrow, leads in pairs { Earlier = self.page > 0, Later = self.page < last } do
    view:Show(arrow, last > 0)
    view:Usable(arrow, leads, T'There\'s nothing more that way')
  end
  local first = self.page * self.room
  return table.move(entries, first + 1, math.min(first + self.room, #entries), 1, {})
end

-- The advice on a tab that has what the guide asks for. For a blueprint, a place is marked on the ground.
local adviceOnWanted = {
  [Furniture] = T"Drag Mara's chest onto a floor tile.",
  [Drawings] = T"Drag the plan onto the golden ground. That's the spot Mara picked.",
}

-- Pieces of the house turn by themselves, so R isn't mentioned for them.
local function adviceInHand(mode)
  if mode == Pieces then return T'Let go or click to place it. E leaves it here, Escape puts it back.' end
  return T'Let go or click to place it. E leaves it here, R turns it, Escape puts it back.'
end

local function adviceFor(mode)
  for _, ware in ipairs(adviceOnWanted[mode] and wares(mode) or {}) do
    if isWanted(ware.item) then return adviceOnWanted[mode] end
  end
  return T'Drag something onto the ground. Click what\'s there to change it.'
end

-- The player can keep building during a fight, so he needs to see his health.
function M:ShowHealth()
  local hero = Goods.Hero()
  if not hero or hero.hp == self.health then return end
  self.health = hero.hp
  self.view:Text('Health/Number', hero.hp, hero.hp < hero.hpMax * LowHealth and 'bad' or 'text')
end

function M:Update()
  if not self.isOpen then return end
  self:ShowHealth()
  local columns, rows = room(self.view, self.count)
  if columns ~= self.columns or rows ~= self.rows then self:Refresh(self.view) end
  local new, mode = BuildModeMgr.Instance.NewItem, BuildModeMgr.Instance.CurBuildMode
  if self.new == new and self.mode == mode then return end
  self.new, self.mode = new, mode
  for tab, shown in ipairs(modes) do
    if shown == mode then self.view:ChooseTab('Tabs', tab) end   -- the player may have clicked a thing of another kind
  end
  self.view:Text('Advice/Text', new ~= 0 and adviceInHand(mode) or adviceFor(mode))
  self:Refresh(self.view)
end

-- When the player returns to build mode, selects the tab with what the guide asks for, or else the one he last chose.
function M:FindTab()
  local build = BuildModeMgr.Instance
  if not self.liked or build.CurBuildMode ~= Pieces then return end
  local found = self.liked
  for _, mode in ipairs(modes) do
    for _, ware in ipairs(wares(mode)) do found = isWanted(ware.item) and mode or found end
  end
  build.CurBuildMode = found
end

-- wanted: the item that the player should be holding, or the id of his blueprint.
function M:Open(wanted)
  if not wanted then self:FindTab() end
  self.page, self.shelves, self.mode = nil, {}, nil   -- without a mode, the next frame renews the advice: the guide may have gone on
  PanelMgr.Close(Mox.GUI.PanelId.JOYSTICK)
  self.listener = self.listener or LuaUtils.ListenTouchDown(function(touch) self:Pull(touch) end)
  for _, entry in ipairs(wanted and self:Shelved(BuildModeMgr.Instance.CurBuildMode) or {}) do
    if wanted == entry.item or wanted == entry.uuid then return self:Take(entry.item, entry.uuid) end
  end
end

-- Called from the bag: closes it and opens build mode, where the player then holds the thing.
function M.SetUp(bag, item, uuid)
  if Data.CurrentRaidId ~= Ids.Raid.Home then return Goods.Tell(T'You can set it up at home') end
  bag:Close()
  if Config.Item[item].Categry == Plan then BuildModeMgr.Instance:Enter(item, uuid) else BuildModeMgr.Instance:Enter(item) end
end

-- Takes a thing out of the list, unless the player is already holding it. Without a screen position, it appears in the middle.
function M:Take(item, uuid, point)
  local build, at = BuildModeMgr.Instance, point or Engine.Vector2.New(Engine.Screen.Width / 2, Engine.Screen.Height / 2)
  if build.NewItem == item then return end
  build:PutDown()
  if build.CurBuildMode == Drawings then build:StartBuild(item, uuid, at) else build:StartBuild(item, at) end
  if not point then build:BringIntoView() end
end

-- Whatever closes the list, such as an attack, also ends build mode.
function M:Closed()
  ShowOff.Switch(self.view, false)
  if self.listener then LuaUtils.RemoveTouchDownListener(self.listener) end
  self.listener, self.pressed = nil, nil
  if PanelMgr.IsOpen(Mox.GUI.PanelId.HUD) then PanelMgr.CheckShow(Mox.GUI.PanelId.JOYSTICK) end
  BuildModeMgr.Instance:GiveWay()
end

function M:Pull(touch)
  if not self.pressed or touch.Over then return end
  local build, ware = BuildModeMgr.Instance, self.pressed
  self.pressed = nil
  self:Take(ware.item, ware.uuid, touch.Position)
  build.fingerIndex, build.EnterMoveFurniture = touch.Finger, true
end

function M:ShowWare(cell, entry)
  local item, costs = entry.item, Costs.OfRecipe(entry.item)
  local isInHand = entry.isGone and BuildModeMgr.Instance.NewItem == item
  local isGone = entry.isGone and not isInHand
  cell:Icon('Icon', Config.Item[item].Icon)
  cell:Text('Name', View.Say(Config.Item[item].Name))
  cell:Usable('', not isGone, T'None left')
  if entry.held > 0 then cell:Text('Price', T('%s in your bag', entry.held), 'good')
  elseif isInHand then cell:Text('Price', T'In your hand', 'good')
  elseif isGone then cell:Text('Price', T'None left', 'dim')
  else cell:Text('Price', Costs.Say(costs), Costs.CanPay(costs) and 'dim' or 'bad') end
  cell:Chosen('', not entry.isGone and isWanted(item))
  cell:Hold('', function(down)
    if isGone then return end
    if self.pressed and not down then self:Pull(Engine.Touches.Current) end   -- in a slow frame, the mouse may leave the list and be released at the same time
    if self.pressed and not down then self:Take(item, entry.uuid) end   -- a click without a drag: the player clicks the place for it next
    self.pressed = down and entry or nil
  end)
end

local function showProgress(view)
  local plan = Mox.Manager.BuildingBlueprintMgr.Instance:GetCurBuildBlueprint()
  view:Show('Progress', plan and not BuildModeMgr.Instance.EnterShareMode)
  if not plan then return end
  view:Text('Plan', View.Say(Config.Item[plan:GetItemId()].Name))
  view:Repeat('Progress', plan:GetNeedConditionLst(), function(line, need)
    line:Text('', need.OwnCnt .. ' / ' .. need.NeedCnt .. '  ' .. View.Say(Config.Item[need.ItemId].Name), need.OwnCnt >= need.NeedCnt and 'good' or 'text')
  end)
end

-- Offers repairs: of everything that is damaged, and of each house built from a blueprint as a whole.
local function offerRepairs(view)
  local plans, placed, repairs = Mox.Manager.BuildingBlueprintMgr.Instance, Mox.Manager.FurnitureAndBuildingMgr.Instance, {}
  local function offer(text, needs, repair)
    local costs = Costs.Of(needs)
    if #costs > 0 then repairs[#repairs + 1] = { text = text, costs = costs, repair = repair } end
  end
  offer(T'Repair everything', placed:GetRepairNeedItems(), function() placed:RepairAll() end)
  local everything, damaged = repairs[1] and Costs.Say(repairs[1].costs), plans:GetDamagedDrawings()
  for i = 0, #damaged - 1 do
    local plan = damaged[i]
    local needs = plan:GetPartsRepairNeedItems()
    if Costs.Say(Costs.Of(needs)) ~= everything then
      offer(T('Repair: %s', View.Say(Config.Item[plan:GetItemId()].Name)), needs, function() plans:SendRepairDrawingBuilding(plan:GetBuildingId()) end)
    end
  end
  view:Repeat('Repairs', repairs, function(button, offered)
    button:Text('', offered.text)
    button:Text('Note', Costs.Say(offered.costs))
    button:Click('', function()
      if Costs.Covers(offered.costs) then offered.repair() end
    end)
  end)
end

function M:Refresh(view)
  local entries = self:Shelved(BuildModeMgr.Instance.CurBuildMode)
  view:Show('Nothing', #entries == 0)
  view:Text('Nothing', BuildModeMgr.Instance.CurBuildMode == Furniture and T'Craft furniture from your recipes first.'
    or T'A plan you\'ve built comes back here once none of it is left standing.')
  local shown = self:OnShelf(view, entries)
  view:Repeat('Wares', shown, function(cell, entry) self:ShowWare(cell, entry) end)
  local shelf, grid, columns = view:Component('Wares', Engine.Widget), view:Component('Wares', Engine.Grid), self.columns
  shelf.Width = math.max(0, math.floor(math.min(#shown, columns) * grid.CellWidth) - Gap)
  shelf.Height = math.floor((#shown + columns - 1) // columns * grid.CellHeight)
  grid.MaxPerLine = columns
  grid:Reposition()
  view:Repeat('Stock', materials, function(line, item)
    line:Show('', Config.Item[item] ~= nil)
    if not Config.Item[item] then return end
    line:Icon('Icon', Config.Item[item].Icon)
    line:Text('Count', Goods.Count(item))
  end)
  showProgress(view)
  offerRepairs(view)
end

return M
