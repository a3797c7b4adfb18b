/*
 * Takes a birthday as three number fields and hands it out as a date, or as null when no such day
 * exists. Show empties the fields, each change goes through Check to switch the OK button, and OK
 * sets IsGiven. Whoever opened the dialog reads IsGiven first and then Birthday, which is worked
 * out from the fields at each reading.
 */
using System.Globalization;
using Vortan.Game.StartUp;
using Document = Vortan.Data.Save.LocalSaveData.VersionCash.Type;

namespace Vortan.Game.Shop;

/// <summary>Asks for the birthday: young players have a monthly limit.</summary>
public sealed class ShopAgeVerificationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// The lowest year accepted; 1899 gives no birthday.
    /// </summary>
    private const int FirstYear = 1900;

    public required InputField inputFieldYear { get; init; }
    public required InputField inputFieldMonth { get; init; }
    public required InputField inputFieldDay { get; init; }
    public required ButtonExpansion okButton { get; init; }

    /// <summary>
    /// True only after OK. Show takes it back, so an earlier answer does not count for a new
    /// opening.
    /// </summary>
    public bool IsGiven { get; private set; }

    /// <summary>Null when there is no such day.</summary>
    public DateOnly? Birthday
    {
        get
        {
            var (year, month, day) = (Number(inputFieldYear), Number(inputFieldMonth), Number(inputFieldDay));
            // The order of the tests matters: DaysInMonth throws for a month outside 1 to 12, so
            // year and month are checked before it. An empty field counts as 0 and fails. 29
            // February 2023 gives null, as that month has 28 days, while 29 February 2000 passes.
            // The current year is refused as well.
            if (year < FirstYear || year >= DateTime.Now.Year || month is < 1 or > 12 || day < 1 || day > DateTime.DaysInMonth(year, month))
                return null;
            return new(year, month, day);
        }
    }

    [Screen("ShopAgeVerificationDialog")]
    private static SceneObject View(UiKit ui)
    {
        ShopAgeVerificationDialog dialog = null!;
        InputField Part(TextId hint, float width, int letters)
        {
            var field = ui.Field(hint, width, 96, mostCharacters: letters);
            field.Accepts = char.IsAsciiDigit;
            field.Fits = static typed => typed[0] != '0';
            // Typing 05 is rewritten to 5. A lone 0 stays, but keeps the OK button off.
            field.Changed += typed =>
            {
                // A zero in front is no part of the number.
                if (typed.Length > 1 && typed[0] == '0')
                    field.Text = Number(field).ToString(CultureInfo.InvariantCulture);
                else
                    dialog.Check();
            };
            return field;
        }
        var (year, month, day) = (Part(Texts.Shp.Year, 320, 4), Part(Texts.Shp.Month, 230, 2), Part(Texts.Shp.Day, 230, 2));
        // Reads 0 while there is no database, so the dialog can be built without one.
        string Limit(string setting) =>
            Words.Of(ui.World, Texts.Shp.Pebbles, Numbers.Grouped(DataBaseRoot.IsExist ? Master.common_setting.Number(setting, 0) : 0));
        // Each line by itself, so that it follows the player's language.
        var limits = ui.Column(
            8,
            ui.Paragraph(ui.Of(Texts.Shp.UnderSixteen, Limit("purchasable_amount_under_16")), BoxDialogs.Inner),
            ui.Paragraph(ui.Of(Texts.Shp.From16, Limit("purchasable_amount_16_to_19")), BoxDialogs.Inner),
            ui.Paragraph(Texts.Shp.FromTwenty, BoxDialogs.Inner)
        );
        var (no, ok) = (ui.CancelButton(), ui.Button(Texts.Com.Ok, ButtonLook.Primary, 400, 112));
        ok.onClick += () => dialog.IsGiven = true;
        var terms = ui.Button(Texts.Tit.HouseRules, ButtonLook.Light, 500, 92, "book");
        terms.onClick += () => Terms.Read(dialog.Root, Document.Term);
        return ui.Box(
            Texts.Shp.WhenBorn,
            frame =>
                dialog = new ShopAgeVerificationDialog(frame)
                {
                    inputFieldYear = year,
                    inputFieldMonth = month,
                    inputFieldDay = day,
                    okButton = ok,
                    buttons = [no, ok],
                },
            ui.Paragraph(Texts.Shp.WhyBirthday, BoxDialogs.Inner),
            ui.Row(30, year, month, day),
            limits,
            terms,
            ui.Answers(no, ok)
        );
    }

    protected override void Show()
    {
        IsGiven = false;
        foreach (var field in new[] { inputFieldYear, inputFieldMonth, inputFieldDay })
            field.Text = "";
        // The empty fields count as 0, so this switches the OK button off.
        Check();
    }

    /// <summary>
    /// Asks only that each part is above zero. 31 February therefore enables the button, and
    /// Birthday is what tells that there is no such day.
    /// </summary>
    private void Check()
    {
        okButton.Enable(Number(inputFieldYear) > 0 && Number(inputFieldMonth) > 0 && Number(inputFieldDay) > 0);
    }

    /// <summary>
    /// Takes digits only, without signs or spaces. Empty text and numbers too large for an int give
    /// 0, which the callers treat as missing.
    /// </summary>
    private static int Number(InputField field) =>
        int.TryParse(field.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
