/*
 * Looks up a fighter's rows in the shared master data by id or by fighter and form, and leaves it
 * to the caller to handle a null.
 */
using Vortan.Rules.Master;

namespace Vortan.Data.Characters;

/// <summary>A fighter's master rows.</summary>
public static partial class OriginalMasterCharacter
{
    public static character_spec_master.Data? Get_character_spec_master(int id) => Here.Master.character_spec_master.GetData(id);

    public static character_property_master.Data? Get_property_master(int id) => Here.Master.character_property_master.GetData(id);

    /// <summary>
    /// Narrows to the fighter's rows first, since a form id alone does not name a row; InForm takes
    /// null as no change.
    /// </summary>
    public static character_form_spec.Data? Get_form_spec_master(int charaId, int formId) =>
        Here.Master.character_form_spec.Rows(static row => row.character_id, charaId).FirstOrDefault(row => row.form_id == formId);

    /// <summary>The shards that each rank takes for fighters of a rarity.</summary>
    public static IReadOnlyList<shard_master.Data> Get_shard_master(int rarity) => Ranks.StepsOf(Here.Master, rarity);
}
