namespace Mox.Game;

/// <summary>The player's own settings. The file has them in the same order as these fields.</summary>
public class GameProfile
{
    public const string PATH = "qv2profile";
    public bool isBgmVolumeOn = true;
    public bool isEffectOn = true;
    public bool isFightTalkOn = true;
    public bool isAutoPlayDialog = true;
    public bool shouldChangeGameView = true;
    public float fightTalkVolume = 1;
    public float effectVolume = 1;
    public float bgmVolume = 1;
}

/// <summary>Settings of the controls and of development.</summary>
public class DevelopProfile
{
    public const string PATH = "qv6devprofile";
    public int joystickMode = 1;
    public bool isJoystickDynamic = true;
    public bool isJoystickDragMove;
    public bool isAllowClickSkill = true;
    public bool allowClickCard = true;
    public bool isShowTreat;
    public bool isShowBubble = true;
    public uint playCardMode;
    public uint playCardValue = 5;
    public uint firstPlayCardId;
    public uint secondPlayCardId;
    public uint thirdPlayCardId;
    public uint selectTargetModel = 1;
    public bool modelHidingEnable;
    public uint modelHidingMax = 10;
    public uint extendUIStyleVer;
    public uint extendUIStyleHor = 2;
    public bool showClickHint;
    public bool isAllowShowDescription = true;
    public bool isPvpShowMsgUseText = true;
    public bool showViewUnitCollider;
    public bool shouldChangeVAngle;
    public bool changeTargetFixedInBattle;
    public float inBattleFocusFactor = 0.3f;
    public int hpType2 = 1;
    public bool isTestAttribute;
    /// <summary>
    /// How far from the hero the player has set the camera, in the game and in build mode; -1 until he first turns the mouse wheel there.
    /// </summary>
    public float cameraDistance = -1, buildDistance = -1;
}

/// <summary>The part of the player's profile that the server stores. It is sent as packed bytes.</summary>
public class GameProfileOnServer
{
    public string hostName = "";
    public string familyName = "";
    public uint sex;
}
