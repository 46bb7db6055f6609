-- The window of a workbench, opened with the workbench's id. It first shows the current formula or, if none is running, the last one used, or else the first.
local Items = require 'Mox/GUI/Items'
local Sounds = require 'Mox/Manager/Sounds'
local FurnitureMgr, TimeManager = Mox.Manager.FurnitureMgr, Mox.Manager.TimeManager

local Add, Set = 1, 2
local Fuel, Product = 5, 6
local slotNames = { 'First', 'Second', 'Third', 'Fourth', 'Fifth', 'Product' }

local M = require('Mox/GUI/Engine/Window').Define()

-- How many of the item are in a slot, which may hold something for another recipe.
local function countIn(record, slot, item)
  local name = 'm_' .. slotNames[slot] .. 'Item'
  return record[name .. 'ID'] == item and math.max(0, record[name .. 'Count']) or 0
end

-- The materials, followed by each fuel that would work.
local function inputsOf(formula, record, row)
  local second = formula.Raw2 ~= 0 and { formula.Raw2, formula.Num2 } or { formula.Support, formula.SupportNum }
  local inputs = {}
  local function add(slot, item, each, room, burns)
    if item ~= 0 then inputs[#inputs + 1] = { slot = slot, item = item, each = each, room = room, burns = burns, held = countIn(record, slot, item) } end
  end
  for slot, need in ipairs { { formula.Raw, formula.Num }, second, { formula.Raw3, formula.Num3 }, { formula.Raw4, formula.Num4 } } do
    add(slot, need[1], need[2], row.RawUplimit)
  end
  for i, fuel in ipairs(formula.FuelItemId or {}) do add(Fuel, fuel, 1, row.SupportUplimit, formula.FuelAddTime[i]) end
  return inputs
end

-- The first thing that has to be put in before the work can begin.
local function lacking(inputs)
  local fuel
  for _, input in ipairs(inputs) do
    if input.held < input.each then
      if not input.burns then return input end
      fuel = fuel or input
    elseif input.burns then return end
  end
  return fuel
end

-- How many times the formula can be made from what is there.
local function roundsOf(formula, inputs, room)
  local rounds = room // formula.ProductNum
  for _, input in ipairs(inputs) do
    if not input.burns then rounds = math.min(rounds, input.held // input.each) end
  end
  return rounds
end

local function nameOf(formula)
  local name, others = Items.Name(formula.ProductId), {}
  for _, item in ipairs { formula.ProductId2, formula.ProductId3 } do
    if item ~= 0 then others[#others + 1] = Items.Name(item):lower() end
  end
  return #others > 0 and T('%s, sometimes with %s', name, table.concat(others, ', ')) or name
end

function M:Change(item, count, slot, how)
  Sounds.Play('drop')
  FurnitureMgr.Instance:ChangeWorkbenchItem(self.bench, item, count, slot, how)
end

function M:Build()
  self:On(Events.MESSAGE_RESET_WORKBENCH_CELL, Events.MESSAGE_RESET_COMMON_BAG_CELL)
  self:Listen(Events.MESSAGE_WORKBENCH_PRODUCTION_BAR, function() self:ShowTimes() end)
  self:Listen(Events.MESSAGE_WORKBENCH_FUEL_UPDATE, function() self:ShowTimes() end)
  self:Listen(Events.MESSAGE_CLOSE_WORKBENCH_PANEL, function(message) if message.Body == self.bench then self:Go() end end)
end

function M:Open(id) self.bench, self.recipe = id, nil end

-- How much is done, as a share, and the seconds left; nil while nothing is being made.
local function progress(timerName)
  local timer = TimeManager.Instance:SearchTimerByName(timerName)
  if timer and timer.m_IsStart then return timer.m_DeltaTime / timer.m_StepTime, math.ceil(math.max(0, timer.m_StepTime - timer.m_DeltaTime)) end
end

function M:ShowTimes()
  local done, left = progress('WB' .. self.bench)
  self.view:Bar('Product/Progress', done or 0)
  self.view:Text('Product/State', done and T('Next one in %s s', left) or self.whyIdle)
  if self.fuelCard then self.fuelCard:Bar('Fire', 1 - (progress('WB_Fuel' .. self.bench) or 1)) end
end

function M:ShowInput(card, input)
  local held = input.held
  local stock = Items.Count(input.item)
  local fits = math.min(stock, input.room - held)
  card:Slot('Slot', { item = input.item, text = held, dim = held == 0 })
  card:Text('Name', Items.Name(input.item) .. ', ' .. (input.burns and T('burns %s s', input.burns) or T('%s at a time', input.each)))
  card:Text('Stock', T('%s of %s added, %s in your bag', held, input.room, stock))
  card:Show('Fire', input.burns)
  card:Text('Add', '+' .. input.each)
  card:Usable('Out', held > 0, T'Nothing to take out')
  local whyNot = stock == 0 and T'You have none in your bag' or T'No room for more'
  card:Usable('Add', fits > 0, whyNot)
  card:Text('Fill', stock > fits and fits > 0 and T('Add %s', fits) or T'Add all')
  card:Usable('Fill', fits > 0, whyNot)
  card:Click('Out', function() self:Change(input.item, 0, input.slot, Set) end)
  card:Click('Add', function() self:Change(input.item, math.min(input.each, fits), input.slot, Add) end)
  card:Click('Fill', function() self:Change(input.item, fits, input.slot, Add) end)
  card:Bar('Fire', 0)
  if input.burns and (held > 0 or not self.fuelCard) then self.fuelCard = card end
end

function M:Refresh(view)
  local record = FurnitureMgr.Instance:GetUserFurnitureByID(self.bench)
  if not record then return self:Go() end
  local row = Config.Furniture[record.relatedId]
  local last = Config.FurnitureFormula[record.formulaId] or Config.FurnitureFormula[row.Formula[1]]
  local chosen = self.recipe or last
  view:Text('Title', Items.Name(record.itemId))
  view:Show('Recipes', #row.Formula > 1)
  view:Repeat('Recipes', row.Formula, function(slot, id)
    local recipe = Config.FurnitureFormula[id]
    slot:Slot('', { item = recipe.ProductId, chosen = recipe.Id == chosen.Id })
    slot:Click('', function()
      self.recipe = recipe
      self:Refresh(view)
    end)
  end)
  local inputs = inputsOf(chosen, record, row)
  self.fuelCard = nil
  view:Repeat('Inputs', inputs, function(card, input) self:ShowInput(card, input) end)

  -- Work that has begun continues while the player looks at another recipe.
  local isWorking = record.endTime > 0
  local formula = isWorking and last or chosen
  local made = math.max(0, record.m_ProductItemCount)
  local ready = made > 0 and record.m_ProductItemID or formula.ProductId
  local room = row.ProductUplimit - made
  local missing = lacking(inputs)
  self.whyIdle = ready ~= formula.ProductId and T'Take what\'s ready first' or room < formula.ProductNum and T'No room for more'
    or missing and T('Needs %s', Items.Name(missing.item):lower()) or ''
  local price = isWorking and roundsOf(formula, inputsOf(formula, record, row), room) * formula.SpeedUpCost or 0
  view:Slot('Product/Slot', { item = ready, text = made, dim = made == 0 })
  view:Text('Product/Name', ready == formula.ProductId and nameOf(formula) or Items.Name(ready))
  view:Show('Hurry', isWorking)
  view:Text('Hurry/Note', T('%s gold', price))
  view:Click('Hurry', function() FurnitureMgr.Instance:AccelerateItem(self.bench, true, price) end)
  view:Usable('Take', made > 0, T'Nothing is ready yet')
  view:Click('Take', function() self:Change(record.m_ProductItemID, made, Product, Set) end)
  self:ShowTimes()
end

return M
