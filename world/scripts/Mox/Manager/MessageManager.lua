-- Sends events to their listeners, which are functions in scripts or in the client. Each is called with one message.
local M = {}

local listeners, buttonListeners = {}, {}

local function add(lists, id, listener)
  lists[id] = lists[id] or {}
  table.insert(lists[id], listener)
end

local function remove(lists, id, listener)
  local list = lists[id] or {}
  for i = #list, 1, -1 do
    if list[i] == listener then return table.remove(list, i) end
  end
end

-- The list is copied, since a listener may add or remove others. An error in one doesn't stop the others from being called.
local function deliver(lists, id, message)
  local list = lists[id]
  if not list then return end
  for _, listener in ipairs({ table.unpack(list) }) do
    local ok, fault = xpcall(listener, debug.traceback, message)
    if not ok then LogError('event ' .. id .. ': ' .. fault) end
  end
end

function M.AddMessageListener(id, listener) add(listeners, id, listener) end
function M.RemoveMessageListener(id, listener) remove(listeners, id, listener) end
function M.SendMessage(id, body)
  if listeners[id] then deliver(listeners, id, Mox.Manager.Message.New(id, body)) end
end

function M.AddButtonMessageListener(id, listener) add(buttonListeners, id, listener) end
function M.RemoveButtonMessageListener(id, listener) remove(buttonListeners, id, listener) end
function M.SendButtonMessage(id, target) deliver(buttonListeners, id, Mox.Manager.ButtonMessage.New(target, id)) end

return M
