-- The window of a workbench, with whose id it is opened. It first shows the formula that is running or has run last, or else the first one.
local Items = require 'Mox/GUI/Items'
local Sounds = require 'Mox/Manager/Sounds'
local FurnitureMgr, TimeManager = Mox.Manager.FurnitureMgr, Mox.Manager.TimeManager

local Add, Set = 1, 2
local Fuel, Product = 5, 6
local slotNames = { 'First', 'Second', 'Third', 'Fourth', 'Fifth', 'Product' }

local M = require('Mox/GUI/Engine/Window').Define()

local function countIn(record, slot) return math.max(0, record['m_' .. slotNames[slot] .. 'ItemCount']) end

local function inputsOf(formula, row)
  local second = formula.Raw2 ~= 0 and { formula.Raw2, formula.Num2 } or { formula.Support, formula.SupportNum }
  local inputs = {}
  for slot, need in ipairs { { formula.Raw, formula.Num }, second, { formula.Raw3, formula.Num3 }, { formula.Raw4, formula.Num4 } } do
    if need[1] ~= 0 then inputs[#inputs + 1] = { slot = slot, item = need[1], each = need[2], room = row.RawUplimit } end
  end
  local fuel = formula.FuelItemId and formula.FuelItemId[1]
  if fuel then inputs[#inputs + 1] = { slot = Fuel, item = fuel, each = 1, room = row.SupportUplimit, burns = formula.FuelAddTime[1] } end
  return inputs
end

local function nameOf(formula)
  local name, others = Items.Name(formula.ProductId), {}
  for _, item in ipairs { formula.ProductId2, formula.ProductId3 } do
    if item ~= 0 then others[#others + 1] = Items.Name(item):lower() end
  end
  return #others > 0 and T('%s, at times with %s', name, table.concat(others, ', ')) or name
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

function M:Open(id) self.bench = id end

-- How much is done, as a share, and the seconds left; nil while nothing is being made.
local function progress(timerName)
  local timer = TimeManager.Instance:SearchTimerByName(timerName)
  if timer and timer.m_IsStart then return timer.m_DeltaTime / timer.m_StepTime, math.ceil(math.max(0, timer.m_StepTime - timer.m_DeltaTime)) end
end

function M:ShowTimes()
  local done, left = progress('WB' .. self.bench)
  self.view:Bar('Product/Progress', done or 0)
  self.view:Text('Product/State', done and T('The next in %s s', left) or self.whyIdle)
  if self.fuelCard then self.fuelCard:Bar('Fire', 1 - (progress('WB_Fuel' .. self.bench) or 1)) end
end

function M:ShowInput(card, input, held)
  local stock = Items.Count(input.item)
  local fits = math.min(stock, input.room - held)
  card:Slot('Slot', { item = input.item, text = held, dim = held == 0 })
  card:Text('Name', Items.Name(input.item) .. ', ' .. (input.burns and T('burns %s s', input.burns) or T('%s for each', input.each)))
  card:Text('Stock', T('%s of %s put in, %s in your bag', held, input.room, stock))
  card:Show('Fire', input.burns)
  card:Text('Add', '+' .. input.each)
  card:Usable('Out', held > 0, T'None is put in')
  local whyNot = stock == 0 and T'You have none in your bag' or T'No room for more'
  card:Usable('Add', fits > 0, whyNot)
  card:Text('Fill', stock > fits and fits > 0 and T('Put %s in', fits) or T'Put all in')
  card:Usable('Fill', fits > 0, whyNot)
  card:Click('Out', function() self:Change(input.item, 0, input.slot, Set) end)
  card:Click('Add', function() self:Change(input.item, math.min(input.each, fits), input.slot, Add) end)
  card:Click('Fill', function() self:Change(input.item, fits, input.slot, Add) end)
  if input.burns then self.fuelCard = card end
end

function M:Refresh(view)
  local record = FurnitureMgr.Instance:GetUserFurnitureByID(self.bench)
  if not record then return self:Go() end
  local row = Config.Furniture[record.relatedId]
  local formula = Config.FurnitureFormula[record.formulaId] or Config.FurnitureFormula[row.Formula[1]]
  local made = countIn(record, Product)
  local rounds = (row.ProductUplimit - made) // formula.ProductNum
  self.whyIdle, self.fuelCard = rounds < 1 and T'No room for more' or nil, nil
  view:Text('Title', Items.Name(record.itemId))
  view:Repeat('Inputs', inputsOf(formula, row), function(card, input)
    local held = countIn(record, input.slot)
    self:ShowInput(card, input, held)
    if held < input.each then self.whyIdle = self.whyIdle or T('Needs %s', Items.Name(input.item):lower()) end
    if not input.burns then rounds = math.min(rounds, held // input.each) end
  end)
  self.whyIdle = self.whyIdle or ''

  local price = rounds * formula.SpeedUpCost
  view:Slot('Product/Slot', { item = formula.ProductId, text = made, dim = made == 0 })
  view:Text('Product/Name', nameOf(formula))
  view:Show('Hurry', record.endTime > 0)
  view:Text('Hurry/Note', T('%s gold', price))
  view:Click('Hurry', function() FurnitureMgr.Instance:AccelerateItem(self.bench, true, price) end)
  view:Usable('Take', made > 0, T'Nothing is ready yet')
  view:Click('Take', function() self:Change(record.m_ProductItemID, made, Product, Set) end)
  self:ShowTimes()
end

return M
