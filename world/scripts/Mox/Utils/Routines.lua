-- Tasks that take several frames. Each is a coroutine that runs a step per frame.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local Clock = Engine.Clock
local M = {}

local running = {}   -- in the order of their start

local function step(task)
  local ok, fault = coroutine.resume(task)
  if not ok then LogError(debug.traceback(task, fault)) end
  return coroutine.status(task) ~= 'dead'
end

-- Runs the first step at once. Returns the task, for Stop.
function M.Start(body)
  local task = coroutine.create(body)
  if step(task) then running[#running + 1] = task end
  return task
end

function M.Stop(task)
  for i, other in ipairs(running) do
    if other == task then return table.remove(running, i) end
  end
end

local function isRunning(task)
  for _, other in ipairs(running) do
    if other == task then return true end
  end
end

-- The task begins anew whenever a place has loaded.
function M.InEveryPlace(body)
  local task
  Messages.AddMessageListener(Events.LOAD_COMPLETE, function()
    M.Stop(task)
    task = M.Start(body)
  end)
end

function M.StopAll() running = {} end

-- The list is copied: a task may start and stop others.
function M.Update()
  for _, task in ipairs({ table.unpack(running) }) do
    if isRunning(task) and not step(task) then M.Stop(task) end
  end
end

-- Within a task: goes on when the condition holds, or after some seconds. Returns whether it holds.
function M.WaitFor(condition, seconds)
  local latest = seconds and Clock.RealNow + seconds
  while not condition() do
    if latest and Clock.RealNow > latest then return false end
    coroutine.yield()
  end
  return true
end

function M.Wait(seconds) M.WaitFor(function() return false end, seconds) end

return M
