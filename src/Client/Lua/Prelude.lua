-- Runs once before all scripts: what they may use of the language, and how client functions look to them.
local host = {}
host.read, host.call, host.text = ...

-- Client functions report a failure instead of raising it. Without its own place it gets that of the calling line.
local function pass(ok, ...)
  if ok then return ... end
  local text, placed = ...
  error(text, placed and 0 or 2)
end

-- One module, one table, however its name is written: "Mox.Manager.X", "Mox/Manager/X", "Mox/Manager/X.lua".
local loaded, loading = {}, {}
local function key(name)
  return (name:gsub('%.[lL][uU][aA]$', ''):gsub('[.\\]', '/'))
end

function require(name)
  local module = key(name)
  local value = loaded[module]
  if value ~= nil then return value end
  if loading[module] then error("modules require each other in a circle at '" .. module .. "'", 2) end
  loading[module] = true
  local ok, result = pcall(function() return pass(host.read(name))(name) end)
  loading[module] = nil
  if not ok then error(result, 0) end
  if result == nil then result = true end
  loaded[module] = result
  return result
end
package = { loaded = loaded }

-- Scripts get no files, processes, native libraries or compiled chunks.
local load = load
function loadstring(text, name) return load(text, name, 't') end
_G.load = function(chunk, name, _, env)
  if env == nil then return load(chunk, name, 't') end
  return load(chunk, name, 't', env)
end
os = { time = os.time, clock = os.clock, date = os.date }
io, debug, dofile, loadfile = nil, { traceback = debug.traceback }, nil, nil

-- Names from the language's older version.
unpack = table.unpack
table.getn = function(t) return #t end
math.pow = function(x, y) return x ^ y end
math.fmod = math.fmod

local function get(t, k) return t[k] end
local function set(t, k, v) t[k] = v end
local function length(t) return #t end

local function rules(name)
  return {
    __name = name,
    __call = function(f, ...) return pass(host.call(f, ...)) end,
    __tostring = function(o) return pass(host.text(o)) end,
  }
end

return require, get, set, length, rules
