using JqClient.Engine.Plugin;

namespace Mox.Units;

/// <summary>Fades a unit to one alpha when an effect begins, and to another before the effect ends. After that the unit looks normal again.</summary>
public class SetUnitAlphaBehaviour : BaseSetUnitAlphaBehaviour
{
    bool closing;

    public SetUnitAlphaBehaviour(
        float alphaFadeTime, float aimAlpha, float completeAlphaFadeTime, float completeEndAimAlpha, ulong bindUnitId, float allTime)
    {
        (this.alphaFadeTime, this.aimAlpha) = (alphaFadeTime, aimAlpha);
        (this.completeAlphaFadeTime, this.completeEndAimAlpha) = (completeAlphaFadeTime, completeEndAimAlpha);
        (this.bindUnitId, this.allTime) = (bindUnitId, allTime);
    }

    public override void OnUpdate(float deltaTime)
    {
        moveTime += deltaTime;
        if (Data.GetPlayerUnit(bindUnitId) is not { CanUseRes: true, IsDead: false } unit) return;
        if (unit.MakeTransparent() && aimAlpha == 0) unit.CheckHitCollider(false, true);
        if (alphaFadeTime > 0) Open(unit);
        if (completeAlphaFadeTime > 0 && completeAlphaFadeTime < allTime) Close(unit);
    }

    void Open(BaseUnit unit)
    {
        if (moveTime <= alphaFadeTime)
        {
            var share = moveTime / alphaFadeTime;
            if (aimAlpha > 0) unit.HideOrShowAllRender(true, controlShadow: true, force: false);
            unit.SetModelAlpha(aimAlpha > 0 ? share * aimAlpha : 1 - share);
        }
        else if (moveTime <= allTime - completeAlphaFadeTime)
        {
            if (aimAlpha == 0) unit.HideOrShowAllRender(false, controlShadow: true, force: false);
            if (unit.NowAlpha != aimAlpha) unit.SetModelAlpha(aimAlpha);
        }
    }

    void Close(BaseUnit unit)
    {
        var since = moveTime - (allTime - completeAlphaFadeTime);
        if (since < 0 || moveTime > allTime) return;
        if (completeEndAimAlpha > 0) unit.HideOrShowAllRender(true, controlShadow: true, force: false);
        if (!closing) (closing, completeStartAimAlpha) = (true, unit.NowAlpha);
        unit.SetModelAlpha(float.Lerp(completeStartAimAlpha, completeEndAimAlpha, since / completeAlphaFadeTime));
    }
}
