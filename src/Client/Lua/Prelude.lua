-- This runs before all other scripts. It decides which parts of the language scripts may use, and lets them use the client's classes and objects like
-- their own.
local read, findClass, findMember, getItem, setItem, countItems, call, makeHandler, operate, equal, text, write = ...

-- The client's functions return an error instead of raising it, so it is raised here. If the error doesn't say where it happened, it gets the line of
-- the script that called the client.
local function pass(ok, ...)
  if ok then return ... end
  local fault, placed = ...
  error(fault, placed and 0 or 2)
end

---------------------------------------------------------------- modules

-- A module is loaded only once, however its name is written: "Mox.Manager.X", "Mox/Manager/X" or "Mox/Manager/X.lua".
local loaded, loading = {}, {}
local function key(name)
  return (name:gsub('%s', ''):gsub('%.[lL][uU][aA]$', ''):gsub('[.\\]', '/'))
end

function require(name)
  local module = key(name)
  local value = loaded[module]
  if value ~= nil then return value end
  if loading[module] then error("modules require each other in a circle at '" .. module .. "'", 2) end
  local chunk = pass(read(module .. '.lua'))
  if not chunk then error("there is no script '" .. module .. "'", 2) end
  loading[module] = true
  local ok, result = pcall(chunk, name)
  loading[module] = nil
  if not ok then error(result, 0) end
  -- A module may return nothing, and store its table in package.loaded itself.
  if result == nil then result = loaded[name] or loaded[module] or true end
  loaded[module] = result
  return result
end
package = { loaded = loaded }

---------------------------------------------------------------- the language

-- For safety, scripts can't use files, processes, native libraries or compiled code.
local load = load
function loadstring(chunk, name) return load(chunk, name, 't') end
_G.load = function(chunk, name, _, env)
  if env == nil then return load(chunk, name, 't') end
  return load(chunk, name, 't', env)
end
-- Raises an error that names the line which made the mistake, rather than the helper that noticed it: the last one outside the helper's folder.
local getinfo = debug.getinfo
function Blame(text)
  local helper = getinfo(2, 'S').source:match('^.*/') or ''
  for level = 3, math.huge do
    local caller = getinfo(level, 'Sl')
    if not caller then error(text, 2) end
    if caller.currentline > 0 and caller.source:match('^.*/') ~= helper then error(text, level) end
  end
end

os = { time = os.time, clock = os.clock, date = os.date }
debug = { traceback = debug.traceback }
string.dump, io, dofile, loadfile = nil, nil, nil, nil

-- Some scripts still use these names, which an older version of the language had.
unpack = table.unpack
table.getn = function(t) return #t end
math.pow = function(x, y) return x ^ y end

local function line(...)
  local parts = table.pack(...)
  for i = 1, parts.n do parts[i] = tostring(parts[i]) end
  return table.concat(parts, ' ')
end
function print(...) write(false, line(...)) end
function LogError(...) write(true, line(...)) end

---------------------------------------------------------------- client objects

-- Makes the functions that read and write the members of a class by name. The client is asked only once per class what a name means.
local function members(class, name, static, missing)
  local functions, getters, setters = {}, {}, {}

  local function learn(member)
    local f, get, set = pass(findMember(class, member, static))
    if f then functions[member] = function(...) return pass(f(...)) end end
    getters[member] = get or missing(member)
    setters[member] = set
  end

  local function index(o, member)
    local f = functions[member]
    if f then return f end
    local get = getters[member]
    if get then return pass(get(o)) end
    if type(member) ~= 'string' then return pass(getItem(o, member)) end
    learn(member)
    return index(o, member)
  end

  local function newindex(o, member, value)
    if type(member) ~= 'string' then return pass(setItem(o, member, value)) end
    if not getters[member] then learn(member) end
    local set = setters[member]
    if set then return pass(set(o, value)) end
    if static then error(name .. " has no '" .. member .. "' that can be set", 2) end
    return pass(setItem(o, member, value))
  end

  return index, newindex
end

-- Makes the metatable that all objects of one class share.
local function makeRules(class, name, forget)
  local rules = { __name = name, __gc = forget }
  rules.__index, rules.__newindex = members(class, name, false, function(member)
    return function(o) return getItem(o, member) end
  end)
  function rules.__call(f, ...) return pass(call(f, ...)) end
  function rules.__len(o) return pass(countItems(o)) end
  function rules.__eq(a, b) return pass(equal(a, b)) end
  function rules.__tostring(o) return pass(text(o)) end
  for event, operator in pairs { __add = 'Addition', __sub = 'Subtraction', __mul = 'Multiply', __div = 'Division', __unm = 'UnaryNegation' } do
    rules[event] = function(a, b) return pass(operate('op_' .. operator, a, b)) end
  end
  rules.__metatable = false
  return rules
end

local findGlobal

-- Makes the table that represents a class in scripts. It has the static members of the class, its constructor (New), and the classes inside it.
local function makeClass(class, name)
  local rules = { __name = name, __class = class, __metatable = false }
  rules.__index, rules.__newindex = members(class, name, true, function(member)
    local inner = findGlobal(name .. '.' .. member)
    return function() return true, inner end
  end)
  function rules.__tostring() return name end
  -- Calling a callback type makes a handler out of a function. If a table is passed too, the function gets it as its first argument.
  function rules.__call(_, f, self) return pass(makeHandler(class, f, self)) end
  return setmetatable({}, rules)
end

-- Makes the table of an enumeration. Scripts can read its numbers and list them with pairs, but not change them.
local function makeConstants(name, values)
  return setmetatable({}, {
    __index = values,
    __newindex = function(_, member) error(name .. '.' .. member .. ' is a constant', 2) end,
    __pairs = function() return next, values end,
  })
end

-- Makes the table of a namespace. It looks up a class when a script first names it.
local function makeModule(path)
  return setmetatable({}, { __index = function(self, name)
    if type(name) ~= 'string' then return nil end
    local found = findGlobal(path == '' and name or path .. '.' .. name)
    if found ~= nil then rawset(self, name, found) end
    return found
  end })
end

function findGlobal(name)
  local found, kind = pass(findClass(name))
  if found == 'module' then return makeModule(name) end
  if kind == 'enumeration' then
    return makeConstants(name, setmetatable(found, { __index = { IntToEnum = function(n) return n end } }))
  end
  return found
end
setmetatable(_G, getmetatable(makeModule('')))

-- Scripts write typeof(X) where a function of the client expects a type. The class's table already represents that type.
function typeof(class) return class end

-- Returns a sentence of the game in the player's language: T'Take all', or T('Buy %s', name). The packer collects these sentences for the translators.
function T(text, ...)
  text = Mox.Language.LanguageString.Say(text)
  return select('#', ...) > 0 and text:format(...) or text
end

return require,
  function(t, k) return t[k] end,
  function(t, k, v) t[k] = v end,
  function(t) return #t end,
  makeRules, makeClass
