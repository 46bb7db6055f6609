-- The two gift offers, which are only available for a limited time, by their panel numbers.
local Id, TimeUtils = Mox.GUI.PanelId, Mox.Utils.TimeUtils

local M = {}

M.Panels = {
  [Id.NOVICE_GIFT_PANEL] = { manager = Mox.Manager.NewerGiftMgr, event = Events.MESSAGE_NEWER_GIFT_STATE },
  [Id.PUSH_GIFT_PANEL] = { manager = Mox.Manager.PushGiftMgr, event = Events.MESSAGE_PUSH_GIFT_STATE },
}

function M.TimeLeft(gift)
  return TimeUtils.GetTimeSymbolDesc(math.max(0, math.floor(gift.manager.Instance.EndTime) - math.floor(Data:GetClientSeconds())))
end

return M
