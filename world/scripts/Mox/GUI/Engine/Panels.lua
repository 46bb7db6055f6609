-- All panels with a template of their own: where they hang, and what becomes of them when they close.
local Id, Anchor, Cache = Mox.GUI.PanelId, Mox.GUI.AnchorType, Mox.GUI.UICacheType

return {
  LOGIN = 1000,   -- the client knows no number for it

  [1000] = { template = 'Login', anchor = Anchor.CenterFront, cache = Cache.DestroyWhenClose, screen = true },
  [Id.SWITCHLOADING] = { template = 'Loading', anchor = Anchor.CenterFront },
  [Id.WAITING_MSG] = { template = 'Waiting', anchor = Anchor.CenterFront },
  [Id.MESSAGE] = { template = 'MessageBox', anchor = Anchor.CenterFront },
  [Id.CHAT_MESSAGE] = { template = 'MessageBox', name = 'Question', anchor = Anchor.CenterFront },
  [Id.HUD] = { template = 'Hud', anchor = Anchor.Center },
  [Id.WorldHUD] = { template = 'WorldHud', anchor = Anchor.Center },
  [Id.PVP_RAID_TIP] = { template = 'PvpWarning', anchor = Anchor.CenterFront },
  [Id.NPC_CHATDIALOG] = { template = 'Talk', anchor = Anchor.CenterFront },
  [Id.DIALOG] = { template = 'Talk', name = 'Dialog', anchor = Anchor.CenterFront },
  [Id.BUBBLE_MSG] = { template = 'Bubbles', anchor = Anchor.CenterFront },
  [Id.CASTING_BAR] = { template = 'CastingBar', anchor = Anchor.CenterFront },
  [Id.GATHER_PROGRESS] = { template = 'GatherProgress', anchor = Anchor.CenterFront },
  [Id.HURT_EFFECT] = { template = 'HurtEffect', anchor = Anchor.CenterFront },
  [Id.STATE_MSG] = { template = 'StateMsg', anchor = Anchor.CenterFront },
  [Id.SPECIAL_MSG_ALL] = { template = 'LevelUp', anchor = Anchor.CenterFront },
  [Id.SYSTEMSETTING] = { template = 'Settings', anchor = Anchor.CenterFront, cache = Cache.DestroyWhenClose },
  [Id.TOUCH_CAST] = { template = 'TouchCast', anchor = Anchor.BottomLeftFront },
  [Id.JOYSTICK] = { template = 'Joystick', anchor = Anchor.CenterFront },
}
