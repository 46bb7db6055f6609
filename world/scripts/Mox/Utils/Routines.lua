-- Tasks that take several frames. Each is a coroutine that runs one step per frame.
local Clock = Engine.Clock
local M = {}

local LongestFrame = 1   -- seconds

local running = {}   -- in the order in which they were started

local function step(task)
  local ok, fault = coroutine.resume(task)
  if not ok then LogError(debug.traceback(task, fault)) end
  return coroutine.status(task) ~= 'dead'
end

-- Starts a task, running its first step at once. Returns the task, which can be passed to Stop.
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

-- Restarts the task in every new place, as soon as it has loaded.
function M.InEveryPlace(body)
  local task
  Messages.AddMessageListener(Events.LOAD_COMPLETE, function()
    M.Stop(task)
    task = M.Start(body)
  end)
end

function M.StopAll() running = {} end

-- The list is copied, since a task may start and stop others.
function M.Update()
  for _, task in ipairs({ table.unpack(running) }) do
    if isRunning(task) and not step(task) then M.Stop(task) end
  end
end

-- Call this within a task: it waits until the condition holds, but no longer than "seconds". Returns whether the condition holds.
function M.WaitFor(condition, seconds)
  local left = seconds or math.huge
  while not condition() do
    if left <= 0 then return false end
    coroutine.yield()
    -- Time doesn't count while the computer sleeps, since whatever is awaited makes no progress either.
    left = left - math.min(Clock.UnscaledDelta, LongestFrame)
  end
  return true
end

function M.Wait(seconds) M.WaitFor(function() return false end, seconds) end

return M
