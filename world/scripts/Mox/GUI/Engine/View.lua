-- Finds the parts of a panel by name: view:Text('Title', 'Hello'). 'Card/Title' is the nearest Title below the nearest Card, '' the panel itself.
-- Lists and tabs count from 1.
local Theme = require 'Mox/GUI/Engine/Theme'
local Label, Sprite, Button, Toggle, EventListener = Engine.Label, Engine.Sprite, Engine.Button, Engine.Toggle, Engine.EventListener
local Language = Mox.Language.LanguageString

local View = {}
View.__index = View
local heldItems = setmetatable({}, { __mode = 'k' })   -- what each slot shows

function View.New(go) return setmetatable({ go = go, parts = {}, cells = {} }, View) end

local function within(path, name) return path == '' and name or path .. '/' .. name end

-- The object at a path below the panel. An error if there is none.
function View:Find(path)
  local part = self.parts[path]
  if part then return part end
  local found = path == '' and self.go.transform or self.go.transform:FindBelow(path)
  if not found then Blame("the panel '" .. self.go.name .. "' has no '" .. path .. "'") end
  self.parts[path] = found.gameObject
  return found.gameObject
end

function View:Has(path) return self.go.transform:FindBelow(path) ~= nil end

function View:Part(path) return View.New(self:Find(path)) end

function View:Component(path, class)
  local component = self:Find(path):GetComponent(typeof(class))
  if not component then Blame("'" .. path .. "' of the panel '" .. self.go.name .. "' isn't a " .. tostring(class)) end
  return component
end

-- Showing

function View:Show(path, visible) self:Find(path):SetActive(visible and true or false) end

-- The label of a Text, or of a button.
function View:Label(path)
  return self:Find(path):GetComponent(typeof(Label)) or self:Component(within(path, 'Label'), Label)
end

function View:Text(path, text, color)
  local label = self:Label(path)
  label.Text = tostring(text)
  if color then label.Color = Theme[color] end
end

-- For names and texts that other players wrote: any colour marks in them appear as plain characters.
function View:Plain(path, text, color)
  self:Label(path).Markup = false
  self:Text(path, text, color)
end

function View:Color(path, color) self:Component(path, Engine.Widget).Color = Theme[color] end

function View:Sprite(path, name) self:Component(path, Sprite).SpriteName = name end

function View:Bar(path, share, text)
  self:Component(path, Engine.ProgressBar).Value = share
  if text then self:Text(within(path, 'Value'), text) end
end

-- Fills a bar and writes the numbers on it, or the given words instead.
function View:Counted(path, current, most, words)
  self:Component(path, Mox.GUI.Common.CommonProgressBar):Init(current, most)
  if words then self:Text(within(path, 'Value'), words) end
end

local function picture(folder, model) return model and model ~= '' and 'Res/' .. folder .. '/' .. model .. '.png' or '' end

-- Shows the picture of a model, which has the name of its recipe in world/models; nil shows nothing.
function View:Icon(path, model) self:Component(path, Engine.Picture).Source = picture('Icons', model) end

function View:Portrait(path, model) self:Component(within(path, 'Face'), Engine.Picture).Source = picture('Portraits', model) end

-- Fills a slot. held is nil for an empty one, or { item = id, count =, wear = 0 to 1, chosen =, dim = }. It may have icon = model in place of
-- an item, and text = and color = in place of the count.
function View:Slot(path, held)
  held = held or {}
  local row = held.item and Config.Item[held.item]
  local icon = held.icon or row and row.Icon
  self:Icon(within(path, 'Icon'), icon)
  self:Component(within(path, 'Icon'), Engine.Picture).Alpha = held.dim and 0.35 or 1
  self:Show(within(path, 'Empty'), not icon)
  self:Text(within(path, 'Count'), held.text or held.count and held.count > 1 and held.count or '', held.color or 'bright')
  self:Show(within(path, 'Wear'), held.wear)
  if held.wear then self:Bar(within(path, 'Wear'), held.wear) end
  self:Chosen(path, held.chosen)
  heldItems[self:Find(path)] = held
end

-- The item that lies in a slot; nil for an empty one.
function View.ItemIn(slot) return heldItems[slot] and heldItems[slot].item end

-- Lets the player drag an item from this slot, and drop one onto it, which calls dropped(held). "ghost" is the view of an Icon that follows the mouse. Call
-- this whenever the slot's content has changed: dragging an empty slot scrolls its list.
function View:Drag(path, ghost, dropped)
  local listener = EventListener.Get(self:Find(path))
  listener.holdsDrag = View.ItemIn(self:Find(path)) ~= nil
  listener.onDragStart = function(slot)
    local item = View.ItemIn(slot)
    ghost:Icon('', item and Config.Item[item].Icon)
  end
  listener.onDrag = function()
    local picture = ghost.go.transform
    picture.LocalPosition = Engine.PanelSpace.OfScreen(picture.Parent, Engine.Touches.Pointer)
  end
  listener.onDragEnd = function() ghost:Icon('', nil) end
  listener.onDrop = function(_, dragged)
    local held = heldItems[dragged]
    if held and held.item then dropped(held) end
  end
end

-- Shows or hides the frame of a chosen Entry or Slot.
function View:Chosen(path, chosen) self:Show(within(path, 'Chosen'), chosen) end

-- Buttons. Each call replaces what an earlier one set, so a list can set them again whenever it fills its rows.

function View:Click(path, action)
  self:Component(path, Button)
  EventListener.Get(self:Find(path)).onClick = function() action() end
end

-- Call this for a double click or a drag that does the same as the button. If the action asks the server for something, the button waits for the answer.
function View:DoFor(path, action) Mox.Utils.NetworkUtils.DoFor(self:Component(path, Button), action) end

-- The same as Click, for a button with a key. If "answer" is given, only the mouse triggers the action:
-- the player has already pressed the key once, and pressing it again just shows him the answer.
function View:ClickOnce(path, action, answer)
  self:Show(within(path, 'Key'), not answer)
  self:Click(path, function()
    if answer and Engine.KeyTwin.IsActing then return require('Mox/GUI/Items').Tell(answer) end
    action()
  end)
end

-- Like Click, for a button that does in one go what the buttons in the list do one by one, such as "Take all".
function View:ClickForAll(path, list, action)
  self:Click(path, action)
  local button = self:Component(path, Button)
  button.StandsFor, button.CountsClicks = self:Find(list), true
end

-- Calls action(true) when the button is pressed by finger or key, and action(false) when it is released.
function View:Hold(path, action) EventListener.Get(self:Find(path)).onPress = function(_, down) action(down) end end

-- Greys a button out while it can't be used. Pressing it then shows "why", so that no button seems dead.
function View:Usable(path, usable, why)
  local button = self:Component(path, Button)
  if not (usable or why) then LogError(('%s of %s is greyed and doesn\'t say why'):format(path, self.go.name)) end
  button.Usable = usable and true or false
  button.WhyNot = why and function() require('Mox/GUI/Items').Tell(why) end or nil
  self:Dull(path, not usable)
end

-- For a HUD button that may be hidden or have no effect: why() returns the reason as
-- text, or nil if there is none. Pressing the button's key then shows that text.
function View:Refuses(path, why)
  self:Component(path, Mox.GUI.MayRefuse).Refuses = function()
    local words = why()
    if words then require('Mox/GUI/Items').Tell(words) end
    return words and true or false
  end
end

-- Makes a button look dull, or normal again. A dull one can still be pressed, and then says what is missing.
function View:Dull(path, dull)
  local back = self:Find(path).transform:FindBelow('Back')
  back = back and back.gameObject:GetComponent(typeof(AdvancedSprite))
  if not back then return end
  if not dull then back:SetNormal() elseif not back.GrayMaterial then back:SetGray() end
end

-- Makes a QuietButton look like a Button, or the other way round.
function View:Stress(path, strong)
  self:Sprite(within(path, 'Back'), strong and 'Button' or 'ButtonQuiet')
  self:Color(within(path, 'Label'), strong and 'onAccent' or 'text')
end

-- Shows on a RoundButton how much of the wait is left, as a share.
function View:Cooldown(path, share) self:Component(within(path, 'Cooldown'), Sprite).FillAmount = share end

-- Controls. Each function returns the control, whose Value can be read and set. Setting it also calls "changed".

function View:Toggle(path, changed)
  local toggle = self:Component(path, Toggle)
  if changed then toggle.onChange = function() changed(toggle.Value) end end
  return toggle
end

function View:Slider(path, changed)
  local slider = self:Component(path, Engine.Slider)
  if changed then slider.onChange = changed end
  return slider
end

-- Calls submitted(text) when the player presses Return, or presses the button with that path. field.IsSelected = true gives the field the keyboard.
function View:Field(path, submitted)
  local field = self:Component(path, Engine.InputField)
  if type(submitted) == 'string' then field.Sends = self:Component(submitted, Button)
  elseif submitted then field.onSubmit = function() submitted(field.Value) end end
  return field
end

-- Selects the first tab without calling chosen(number). If a list is given, it scrolls to the top whenever the player changes tabs.
function View:Tabs(path, chosen, list)
  self:ChooseTab(path, 1)
  local tabs = self:Find(path).transform
  for i = 1, tabs.ChildCount do
    local toggle = tabs:GetChild(i - 1).gameObject:GetComponent(typeof(Toggle))
    toggle.onChange = function()
      if not toggle.Value then return end
      chosen(i)
      if list then self:ScrollToTop(list) end
    end
  end
end

function View:ChooseTab(path, number) self:Find(path).transform:GetChild(number - 1).gameObject:GetComponent(typeof(Toggle)).Value = true end

-- Call this once for a Grid. fill(cell, thing) draws a slot's content; clicked(thing) is called when the player clicks it.
function View:Grid(path, things, fill, clicked)
  local grid = self:Component(path, Mox.GUI.Grid.ZrGrid)
  grid:AddRefreshCellHandler(function(_, e)
    fill(View.New(e.cell.item), e.cell.data)
    e.cell.gameObject:GetComponent(typeof(Button)).Target = e.cell.item.transform:GetChild(0).gameObject:GetComponent(typeof(Engine.Widget))
  end)
  grid:AddClickHandler(function(_, e) if e.cell.data then clicked(e.cell.data) end end)
  grid:RefreshData(things)
end

-- Lists. entries is a table, or one of the client's lists. fill(cell, entry, number) gets a
-- View of the cell, which may still show another entry, so fill has to set everything.

local function entryAt(entries, number) return entries[type(entries) == 'table' and number or number - 1] end

-- Call this again whenever something has changed; the list keeps its scroll position. The cells are named Entry1, Entry2 … or Slot1 ….
function View:List(path, entries, fill)
  local list = self:Component(within(path, 'Content'), Engine.WrapContent)
  local cells = self.cells[path] or {}
  self.cells[path] = cells
  list.onInitializeItem = function(go, cell, index)
    cells[cell] = cells[cell] or View.New(go)
    if index < #entries then fill(cells[cell], entryAt(entries, index + 1), index + 1) end
  end
  list.Count = #entries
  self:Show(within(path, 'Nothing'), #entries == 0)
end

-- Fills a Row, a Column or a Scroll's Content with a few entries: its last child is the pattern, which is copied for each entry.
function View:Repeat(path, entries, fill)
  local group = self:Find(path).transform
  local cells = self.cells[path] or { pattern = group:GetChild(group.ChildCount - 1).gameObject }
  self.cells[path] = cells
  cells.pattern:SetActive(false)
  for i = 1, math.max(#entries, #cells) do
    cells[i] = cells[i] or View.New(cells.pattern:Clone(group))
    cells[i].go.name = cells.pattern.name .. i
    cells[i]:Show('', i <= #entries)
    if i <= #entries then fill(cells[i], entryAt(entries, i), i) end
  end
end

function View:ScrollToTop(path) self:Component(path, Engine.ScrollView):ResetPosition() end
function View:ScrollTo(path, number) self:Component(within(path, 'Content'), Engine.WrapContent):ScrollTo(number - 1) end
function View:ScrollToEnd(path) self:Component(path, Engine.ScrollView):ScrollToEnd() end

function View.Minutes(seconds) return ('%d:%02d'):format(seconds // 60, seconds % 60) end

-- Shortens a time from the client, such as "00:08:58" to "8:58", and "01:00:00" to "1:00:00".
function View.ShortTime(time) return (time:gsub('^0*:?0?', '')) end

-- Turns what the client passes into the player's language: the number of a text, or the text itself.
function View.Say(text, ...)
  if text == nil or text == '' then return '' end
  if tostring(text):match('^%d%d%d%d%d%d%d$') then return Language.GetLang(tostring(text), { ... }) end
  return Language.Say(tostring(text))
end

return View
