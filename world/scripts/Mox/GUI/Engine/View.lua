-- A panel's parts by path: view:Text('Window/Title', 'Hello').
local Label, Button, ProgressBar = Engine.Label, Engine.Button, Engine.ProgressBar
local Language = Mox.Language.LanguageString

local View = {}
View.__index = View

function View.New(go) return setmetatable({ go = go, parts = {} }, View) end

-- The object at a path below the panel; it must be there.
function View:Find(path)
  local part = self.parts[path]
  if part then return part end
  local found = path == '' and self.go.transform or self.go.transform:FindChild(path)
  if not found then error("the panel '" .. self.go.name .. "' has no '" .. path .. "'", 2) end
  self.parts[path] = found.gameObject
  return found.gameObject
end

function View:Component(path, class)
  local component = self:Find(path):GetComponent(typeof(class))
  if not component then error("'" .. path .. "' of the panel '" .. self.go.name .. "' is no " .. tostring(class), 2) end
  return component
end

function View:Show(path, visible) self:Find(path):SetActive(visible) end

function View:Text(path, text) self:Component(path, Label).Text = text end

function View:Bar(path, value) self:Component(path, ProgressBar).Value = value end

function View:Click(path, action)
  self:Component(path, Button)
  Engine.EventListener.Get(self:Find(path)).onClick = function()
    Mox.Engine.AudioManager.Instance:PlayUIAudio('click')
    action()
  end
end

-- What the client passes as a text: the number of one, a sentence of its own, or any other text.
function View.Say(text, ...)
  if text == nil or text == '' then return '' end
  if tostring(text):match('^%d%d%d%d%d%d%d$') then return Language.GetLang(tostring(text), { ... }) end
  return Language.Phrase(tostring(text))
end

return View
