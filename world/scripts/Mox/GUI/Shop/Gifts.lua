-- The two offers that end, by the number of their panel.
local Events = require 'Mox/Generated/EventConstants'
local Id = Mox.GUI.PanelId

return {
  [Id.NOVICE_GIFT_PANEL] = { manager = Mox.Manager.NewerGiftMgr, event = Events.MESSAGE_NEWER_GIFT_STATE, button = 'Newcomer' },
  [Id.PUSH_GIFT_PANEL] = { manager = Mox.Manager.PushGiftMgr, event = Events.MESSAGE_PUSH_GIFT_STATE, button = 'Hour' },
}
