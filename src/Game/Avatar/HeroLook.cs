using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Avatar;

/// <summary>What the player's own fighter wears, which form he takes, and whose great art he has borrowed.</summary>
public readonly record struct HeroLook(int Costume, int Accessory, int Form, int Arts)
{
    /// <summary>The clothes and the goggles in which everybody knows him.</summary>
    public const int Usual = 1;
    private const short OwnArts = -1;

    private static UserData.UserUnit.AvatarInfo Avatar => UserDataRoot.Instance.UserData.unit.avatarInfo;

    public static HeroLook Now =>
        new(
            Math.Max(Usual, Avatar.costumeId),
            Math.Max(Usual, Avatar.accessoryId),
            Avatar.FormId,
            Avatar.InheritCharacterId is > 0 and var lender ? lender : CharacterID.Ondri_01_9000
        );

    /// <summary>Keeps the look only when the servers have taken it.</summary>
    public IEnumerator Save(Action onTaken)
    {
        if (this == Now)
        {
            onTaken();
            yield break;
        }
        var isTaken = false;
        yield return ClientRequest.Instance.UpdateAvatar(
            new UpdateAvatarRequest(
                0,
                new AvatarStatus
                {
                    CostumeId = Worn(Costume),
                    Accessory2Id = Worn(Accessory),
                    SynchroCharacterId = (short)Form,
                    ArtsCharacterId = Arts == CharacterID.Ondri_01_9000 ? OwnArts : (short)Arts,
                }
            ),
            _ => isTaken = true
        );
        if (!isTaken)
            yield break;
        Avatar.UpdateStyle(Costume, Accessory);
        Avatar.UpdateFormId(Form);
        Avatar.UpdateInheritCharacterId(Arts);
        UserDataRoot.Instance.characterParameter.RemoveCashParams(CharacterID.Ondri_01_9000);
        onTaken();

        // Nobody has to own what he was born with.
        static short Worn(int id) => id == Usual ? (short)0 : (short)id;
    }
}
