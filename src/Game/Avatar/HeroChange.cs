/*
 * Sends a changed look of the hero to the server as a coroutine and calls onTaken once it is
 * accepted. A look equal to the current one skips the request and calls back at once, while a
 * request without success ends quietly, so the caller sees failure only as a callback that never
 * comes.
 */
using Vortan.Api;
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Avatar;

public static class HeroChange
{
    private const short OwnArts = -1;

    /// <summary>Keeps the look only when the servers have taken it.</summary>
    public static IEnumerator Save(this HeroLook look, Action onTaken)
    {
        // Record equality compares costume, accessory, form and arts, so a change in any one of
        // them sends all four.
        if (look == HeroLook.Now)
        {
            onTaken();
            yield break;
        }
        var isTaken = false;
        yield return Server.UpdateAvatar(
            new UpdateAvatarRequest(
                0,
                new AvatarStatus
                {
                    CostumeId = Worn(look.Costume),
                    Accessory2Id = Worn(look.Accessory),
                    SynchroCharacterId = (short)look.Form,
                    ArtsCharacterId = look.Arts == CharacterID.Ondri_01_9000 ? OwnArts : (short)look.Arts,
                }
            ),
            _ => isTaken = true
        );
        if (!isTaken)
            yield break;
        // Makes the pictures of the new look in advance.
        foreach (
            var picture in new[]
            {
                PictureBundles.Face(CharacterID.Ondri_01_9000, look.Mark),
                CharacterDetailedHolder.GetCard(CharacterID.Ondri_01_9000),
            }
        )
            _ = AssetLoader.Take<Sprite>(picture);
        onTaken();

        // The default outfit is not an item.
        static short Worn(int id) => id == HeroLook.Usual ? (short)0 : (short)id;
    }
}
