-- The rankings. A tab's number is its RankType. Each ranking is requested once every time the window opens.
local RankManager, RankQuery = Mox.Manager.RankManager, Mox.Manager.RankQuery

local values = { T'Level %s', '%s', T'%s won' }
local medals = { 'gold', 'steel', 'ember' }

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  view:Tabs('Tabs', function(tab)
    RankManager.Instance.CurrentType = tab
    self:Fetch(tab)
    self:Refresh(view)
  end, 'List')
end

function M:Open()
  RankManager.Instance:Clear()
  self.view:ChooseTab('Tabs', RankManager.Instance.CurrentType)
  self:Fetch(RankManager.Instance.CurrentType)
end

function M:Fetch(wanted)
  local store = RankManager.Instance
  if not store:TryGetNewData(wanted) then return end
  RankQuery.Ask(wanted, function(type, players, info)
    local infos = { store:GetPubInfo(1), store:GetPubInfo(2), store:GetPubInfo(3) }
    infos[type] = info
    store:UpdatePubInfo(infos)
    store:UpdatePlayerInfoList(type, players)
    if self.isOpen and store:ShouldRefreshPanel(type) then self:Refresh(self.view) end
  end)
end

function M:Refresh(view)
  local store = RankManager.Instance
  local info = store:GetPubInfo(store.CurrentType)
  view:List('List', store:GetPlayerInfos(store.CurrentType) or {}, function(row, player, place)
    row:Text('Place', place, medals[place] or 'dim')
    row:Plain('Name', player.Name)
    row:Plain('Clan', player.GuildName)
    row:Text('Value', values[store.CurrentType]:format(player.Value))
    row:Chosen('', player.Pid == Data.myId)
  end)
  view:Text('Own', info and T('You\'re number %s of %s.', info.SelfRank, info.TotalMemberNum) or ' ')
end

return M
