/*
 * Keeps one trainee and a fixed row of helpers, and turns each touch into a change of places or of
 * marks. TouchFighter handles the list, TouchTrainee and TouchPartner handle the places, and all
 * three share the same marks, so the effect of a touch depends on those before it. IsTraineeMarked
 * and MarkedPartner are never set together; Marked can go with either, or stand alone for a
 * fighter without a place.
 */
namespace Vortan.Rules;

/// <summary>
/// Who learns in a lesson and who helps. A touch fills a place, marks one, or swaps what is marked with what is touched. Ids are fighters;
/// <see cref="Nobody"/> is a free place.
/// </summary>
/// <param name="partners">How many can help.</param>
public sealed class TrainingSlots(int partners)
{
    public const int Nobody = -1;

    public int Trainee { get; private set; } = Nobody;
    public int[] Partners { get; } = [.. Enumerable.Repeat(Nobody, partners)];

    /// <summary>The place of the trainee is marked.</summary>
    public bool IsTraineeMarked { get; private set; }

    /// <summary>The marked place of a helper, or <see cref="Nobody"/>.</summary>
    public int MarkedPartner { get; private set; } = Nobody;

    /// <summary>The marked fighter of the list, or <see cref="Nobody"/>.</summary>
    public int Marked { get; private set; } = Nobody;

    /// <summary>Whether the next fighter touched in the list would learn.</summary>
    public bool WantsTrainee => Trainee < 0 || Partners.Length == 0 || IsTraineeMarked;

    public bool Has(int fighter) => Trainee == fighter || PlaceOf(fighter) >= 0;

    /// <summary>A fighter of the list was touched.</summary>
    /// <returns>Whether it sounds like a choice or like the end of one. Exchanges are silent.</returns>
    public bool? TouchFighter(int fighter)
    {
        var place = PlaceOf(fighter);
        if (Trainee < 0)
        {
            // Helpers can still be seated after the trainee alone was released. Clearing them
            // keeps the new trainee from also sitting among them.
            Clear();
            Trainee = fighter;
            return true;
        }
        if (MarkedPartner >= 0)
        {
            // Read before the call, which drops the marks. Marked is Nobody here when the marked
            // place is free, and filling that isn't an exchange.
            var isExchange = Marked >= 0;
            TouchWithPartner(fighter, place);
            return isExchange ? null : false;
        }
        if (Marked >= 0)
            return TouchWithFighter(fighter, place);
        if (place >= 0)
        {
            if (IsTraineeMarked)
                SwapTrainee(place);
            else
                (Marked, MarkedPartner) = (fighter, place);
            return true;
        }
        if (fighter == Trainee)
        {
            if (Partners.Length == 0)
            {
                (IsTraineeMarked, Marked) = (true, fighter);
                return null;
            }
            // The first touch marks the trainee, the second releases them. Marked stays Nobody, so
            // the second touch comes back here and leaves the helpers seated, unlike a mark set by
            // TouchTrainee.
            IsTraineeMarked = !IsTraineeMarked;
            if (!IsTraineeMarked)
                Trainee = Nobody;
            return IsTraineeMarked;
        }
        if (IsTraineeMarked || Partners.Length == 0)
        {
            (Trainee, IsTraineeMarked) = (fighter, false);
            return Partners.Length == 0 ? true : null;
        }
        // Free places hold Nobody, so this search finds the first one. With helpers [7, -1],
        // touching 8 gives [7, 8]; touching 9 then only marks 9, and TouchPartner(0) makes it [9,
        // 8].
        if (PlaceOf(Nobody) is >= 0 and var free)
        {
            Partners[free] = fighter;
            return false;
        }
        Marked = fighter;
        return true;
    }

    public void TouchTrainee()
    {
        if (Trainee < 0)
            return;
        if (MarkedPartner < 0 && Marked < 0)
        {
            if (IsTraineeMarked)
                (Trainee, IsTraineeMarked) = (Nobody, false);
            else
                (IsTraineeMarked, Marked) = (true, Trainee);
            return;
        }
        // A marked free place gives Nobody here and clears everything, as does a second touch on
        // the trainee's place. Otherwise a seated helper trades places with the trainee, and a
        // fighter without a place replaces them.
        var fighter = Marked >= 0 ? Marked : Partners[MarkedPartner];
        if (IsTraineeMarked || fighter < 0)
            Clear();
        else if (PlaceOf(fighter) is >= 0 and var place)
            SwapTrainee(place);
        else
            Trainee = fighter;
        Unmark();
    }

    public void TouchPartner(int place)
    {
        if (MarkedPartner >= 0)
        {
            if (MarkedPartner == place)
                Partners[place] = Nobody;
            else if (Partners[MarkedPartner] < 0 && Partners[place] < 0)
            {
                // Exchanging two free places would change nothing, so the mark moves on instead.
                MarkedPartner = place;
                return;
            }
            else
                Swap(MarkedPartner, place);
            Unmark();
        }
        else if (IsTraineeMarked)
        {
            // Helpers need a trainee.
            if (Partners[place] < 0)
                Clear();
            else
                SwapTrainee(place);
            Unmark();
        }
        else if (Marked >= 0)
        {
            if (PlaceOf(Marked) is >= 0 and var from)
                Swap(from, place);
            else
                Partners[place] = Marked;
            Unmark();
        }
        else
            (MarkedPartner, Marked) = (place, Partners[place]);
    }

    /// <summary>After the list has got another order.</summary>
    public void Unmark() => (IsTraineeMarked, MarkedPartner, Marked) = (false, Nobody, Nobody);

    public void Clear()
    {
        Trainee = Nobody;
        Array.Fill(Partners, Nobody);
        Unmark();
    }

    private void TouchWithPartner(int fighter, int place)
    {
        // Touching the trainee while a free place is marked only drops the mark; an exchange would
        // leave the helpers without a trainee.
        var (marked, held) = (MarkedPartner, Partners[MarkedPartner]);
        if (place == marked)
            Partners[marked] = Nobody;
        else if (place >= 0)
            Swap(place, marked);
        else if (fighter != Trainee)
            Partners[marked] = fighter;
        else if (held >= 0)
            SwapTrainee(marked);
        Unmark();
    }

    private bool? TouchWithFighter(int fighter, int place)
    {
        if (fighter == Marked)
        {
            if (place >= 0)
                Partners[place] = Nobody;
            else if (fighter == Trainee)
                Clear();
            Unmark();
            return false;
        }
        if (IsTraineeMarked)
        {
            if (place >= 0)
                SwapTrainee(place);
            else
                Trainee = fighter;
            Unmark();
            return null;
        }
        if (place < 0 && fighter != Trainee && PlaceOf(Nobody) is >= 0 and var free)
        {
            Partners[free] = fighter;
            Unmark();
            return false;
        }
        // Neither fighter is exchanged yet: the mark moves to the one just touched, together with
        // their place if they have one, and the next touch acts on that.
        if (place >= 0)
            (MarkedPartner, Marked) = (place, fighter);
        else
            (Marked, IsTraineeMarked) = (fighter, fighter == Trainee);
        return true;
    }

    private int PlaceOf(int fighter) => Array.IndexOf(Partners, fighter);

    private void Swap(int from, int to) => (Partners[from], Partners[to]) = (Partners[to], Partners[from]);

    /// <summary>
    /// The place must hold a fighter, or the trainee would become Nobody; callers check this first.
    /// Only the trainee's mark is dropped here, so callers with other marks set also call Unmark.
    /// </summary>
    private void SwapTrainee(int place)
    {
        (Trainee, Partners[place]) = (Partners[place], Trainee);
        IsTraineeMarked = false;
    }
}
