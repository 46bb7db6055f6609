-- Tasks that take several frames. Each is a coroutine, which goes on for one step in each frame.
local Clock = Engine.Clock
local M = {}

local LongestFrame = 1   -- seconds

local running = {}   -- in the order in which they were started

local function step(task)
  local ok, fault = coroutine.resume(task)
  if not ok then LogError(debug.traceback(task, fault)) end
  return coroutine.status(task) ~= 'dead'
end

-- Starts a task, whose first step runs at once. Returns the task, which Stop takes.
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

-- Starts the task again in every place, as soon as that has loaded.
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

-- To be called within a task: waits until the condition holds, but not longer than some seconds. Returns whether it holds.
function M.WaitFor(condition, seconds)
  local left = seconds or math.huge
  while not condition() do
    if left <= 0 then return false end
    coroutine.yield()
    -- While the machine sleeps, what is awaited gets no time either.
    left = left - math.min(Clock.UnscaledDelta, LongestFrame)
  end
  return true
end

function M.Wait(seconds) M.WaitFor(function() return false end, seconds) end

return M
