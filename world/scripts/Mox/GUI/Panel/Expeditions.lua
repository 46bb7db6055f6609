-- Sends the player's main pet on an expedition, tells its story, and collects what it brings back. Some expeditions have room for a second pet. For the
-- others, the player chooses here which pet is the main one; until it sets out, it follows him.
local Items = require 'Mox/GUI/Items'
local Pets = require 'Mox/Manager/Pets'
local Theme = require 'Mox/GUI/Engine/Theme'
local View = require 'Mox/GUI/Engine/View'
local PetTaskMgr, GameConfig = Mox.Manager.PetTaskMgr, Jq.ConfigGen.GameConfig

local Idle, Running, Finished = 0, 1, 2
local Join, Start, Recall, Collect, Leave = 1, 2, 3, 4, 5
local Following = 2
local refusals = { T'Not again today', T'Not enough gold', T'First choose who goes' }
local outcomes = { [0] = T'No luck this time', T'A good trip', T'A great trip!' }

local M = require('Mox/GUI/Engine/Window').Define()

local function summary(id)
  local tasks = PetTaskMgr.Instance
  local state = tasks:GetPetTaskState(id)
  if state == Finished then return Theme.Paint('good', T'Back again') end
  if state == Running then return T('Back in %s', View.Minutes(tasks:GetTaskLeftTime(id))) end
  local time = View.Minutes(Config.PetTask[id].Time)
  return Config.PetTask[id].MaxPet > 1 and T('Room for two, takes %s', time) or T('Takes %s', time)
end

local function traits(ids)
  local names = {}
  for i = 1, #ids do names[i] = View.Say(GameConfig.PetTraitName[ids[i - 1] - 1]) end
  return table.concat(names, ', ')
end

function M:Ask(action, slot, pet)
  local refusal = refusals[PetTaskMgr.Instance:SendPetTaskRequest(action, self.chosen, slot or 0, pet or Pets.Main().petId)]
  if refusal then Items.Tell(refusal) end
end

function M:ClickOther()
  if Config.PetTask[self.chosen].MaxPet > 1 then return self:Ask(self.mate and Leave or Join, 1, Pets.Resting()) end
  Mox.Manager.PetMgr.Instance:SendChangeStateMessage(Pets.Resting(), Following)
end

function M:Build(view)
  view:Click('Member', function() self:Ask(self.isManned and Leave or Join) end)
  view:Click('Other', function() self:ClickOther() end)
  view:Click('Go', function() self:Ask(Start) end)
  view:Click('Recall', function() self:Ask(Recall) end)
  view:Click('Collect', function() self:Ask(Collect) end)
  self:On(Events.MESSAGE_ONE_PET_TASK_UPDATE, Events.MESSAGE_ONE_PET_TASK_COUNT_DOWN, Events.MESSAGE_PET_REFRESH_PET_INFO,
    Events.MESSAGE_RESET_COMMON_BAG_CELL)
end

-- If the pet only has enough food for one trip, the longest is selected, which brings the most; otherwise the first.
function M:Open()
  local pet, trips = Pets.Main(), PetTaskMgr.Instance:GetPetTaskConfigIdList()
  local current = PetTaskMgr.Instance:GetPetTaskCfgIdByPetId(pet.petId)
  self.chosen = current ~= 0 and current or trips[0]
  if current ~= 0 or pet.hunger >= 2 * PetTaskMgr.Effort then return end
  for i = 1, #trips - 1 do
    if Config.PetTask[trips[i]].Time > Config.PetTask[self.chosen].Time then self.chosen = trips[i] end
  end
end

function M:Refresh(view)
  local tasks, pet, id = PetTaskMgr.Instance, Pets.Main(), self.chosen
  if not pet then return self:Go() end
  view:List('Tasks', tasks:GetPetTaskConfigIdList(), function(row, other)
    row:Slot('Slot', { icon = Config.PetTask[other].TaskIcon })
    row:Text('Name', View.Say(Config.PetTask[other].Name))
    row:Text('State', summary(other))
    row:Chosen('', other == id)
    row:Click('', function() self.chosen = other; self:Refresh(view) end)
  end)

  local task, state = tasks:GetPetTaskByConfigId(id), tasks:GetPetTaskState(id)
  local isElsewhere = state == Idle and tasks:GetPetTaskCfgIdByPetId(pet.petId) ~= 0
  self.isManned = task ~= nil and task.petConfigIdList[0] == pet.petId
  local isForTwo, other = Config.PetTask[id].MaxPet > 1, state == Idle and Pets.Resting()
  local second = isForTwo and task and task.petConfigIdList[1] or 0
  self.mate = second ~= 0 and (state ~= Idle or second == other) and second
  -- The main pet is selected for the player, plus a second one if there is room. He can still leave them at home.
  local offer = id .. ' ' .. pet.petId
  if state ~= Idle or isElsewhere then self.offered = nil
  elseif not self.isManned and self.offered ~= offer then
    self.offered = offer
    self:Ask(Join)
    if isForTwo and other and not self.mate and not Pets.IsHungry(other) then self:Ask(Join, 1, other) end
  end
  -- While an expedition lasts, the window shows the pet that is on it.
  local member = state ~= Idle and task.petConfigIdList[0] or pet.petId
  local isChosen = self.isManned or state ~= Idle
  view:Slot('Member/Slot', { icon = Pets.ModelOf(member), dim = not isChosen })
  view:Chosen('Member', isChosen)
  view:Plain('Who', isElsewhere and T('%s is away', Pets.Name()) or isChosen and Pets.Name(member) .. (self.mate and ' + ' .. Pets.Name(self.mate) or '') or T('Click to choose %s', Pets.Name()))
  view:Text('Traits', T('Talents: %s', traits(tasks:GetPetFeaturesByCfgId(member, true))))
  view:Text('Odds', T('Calls for: %s    Chance: %d%%', traits(tasks:GetTaskFeaturesByCfgId(id)), tasks:GetTaskCompleteRate(id, member)))
  view:Show('Other', other)
  view:Chosen('Other', other and self.mate)
  if other then
    view:Slot('Other/Slot', { icon = Pets.ModelOf(other) })
    view:Plain('Other/Name', Pets.Name(other))
  end

  local isHungry = state == Idle and not isElsewhere and (Pets.IsHungry(pet.petId) and pet.petId or self.mate and Pets.IsHungry(self.mate) and self.mate)
  local story = isHungry and T('%s is too hungry to set out. Go up to it, put food in its bowl and feed it.', Pets.Name(isHungry)) or (state ~= Idle or self.isManned) and tasks:GetTaskScheduleStr(id) or ''
  view:Text('Told', (story:gsub('(%d+:%d%d:%d%d)\n', function(time) return Theme.Paint('dim', View.ShortTime(time)) .. '   ' end)))
  local finds = Items.Parse(tasks:GetRewardListStr(id))
  view:Text('Brings', state == Idle and (isForTwo and T'Each may bring' or T'May bring') or state == Running and T'Found so far' or T'Brought back')
  view:Show('Brings', #finds > 0)
  view:Repeat('Finds', finds, function(slot, find) slot:Slot('', find) end)

  local isTooMuch = state == Finished and not Mox.Game.PlayerItemManager.Instance:CheckWeight(tasks:GetRewardListStr(id))
  view:Text('Time', isTooMuch and T'There\'s no room in your bag' or state == Finished and outcomes[task.resultState] or state == Running and summary(id) or '',
    isTooMuch and 'warning' or 'heading')
  view:Show('Go', state == Idle)
  view:Usable('Go', self.isManned and not isElsewhere and not isHungry, isElsewhere and T('%s is away', Pets.Name()) or isHungry and story or T('Click to choose %s', Pets.Name()))
  view:Text('Go/Note', PetTaskMgr.Effort > 0 and T('Needs %d food, has %d', PetTaskMgr.Effort, pet.hunger) or '')
  view:Show('Recall', state == Running)
  view:Text('Recall/Note', T('%d gold, uses left today: %d', tasks:GetNeedDiamondCount(id), tasks.CurDayLeftCallBackTimes))
  view:Show('Collect', state == Finished)
end

return M
