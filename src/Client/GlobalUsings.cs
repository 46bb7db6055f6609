global using System.Collections.Generic;
global using System.Numerics;
global using System;
global using Jq.ConfigGen;
global using Jq.Game;
global using JqClient.Actions;
global using JqClient.Engine;
global using JqClient.Units;
global using JqClient.Utils;
global using JqClient;
global using Mox.Actions;
global using Mox.Constants;
global using Mox.Engine;
global using Mox.Game;
global using Mox.Lua;
global using Mox.Manager.Collision;
global using Mox.Manager;
global using Mox.Push;
global using Mox.Units;
global using Mox.Utils;
global using Mox.World;
global using Nerrin.Engine;
global using static Mox.Engine.Shortcuts;

// Names that stand in several places: in game code they mean the ones below.
global using Color = Nerrin.Engine.Color;
global using Vector3 = System.Numerics.Vector3;
global using Quaternion = System.Numerics.Quaternion;
global using Vector4 = System.Numerics.Vector4;
