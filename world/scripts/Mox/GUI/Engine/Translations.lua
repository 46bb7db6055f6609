-- A few texts stand in the client itself, not in the tables. Here is what the player reads instead.
return {
  ['正在重连中...'] = 'Connecting …',
  ['初始化场景触发器,寻路网格'] = 'Looking for the paths',
  ['预加载特效, 模型'] = 'Waking what lives here',
  ['正在自动前往'] = 'On the way',
}
