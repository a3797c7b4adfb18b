using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Couriers;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Profile;
using Vortan.Game.Stories;

namespace Vortan.Game.Items;

/// <summary>What the player gets and pays, from everywhere.</summary>
public static class ItemsExtensions
{
    extension(SceneRoot root)
    {
        /// <summary>Tells the player everything that was recorded under a tag. The screen below waits meanwhile.</summary>
        /// <param name="isShown">The screen has shown the things itself.</param>
        /// <param name="isAllShown">The screen has shown new fighters, too.</param>
        /// <param name="presentBoxWords">Tell what became a present, in place of the usual words.</param>
        /// <param name="sound">Comes with the things.</param>
        /// <param name="onBoards">Hears whose boards the player wants to see after an awakening. Pass it on to AwakeningTutorialProc.</param>
        public IEnumerator ItemGetProc(
            string tag,
            string customDialogMessage = "",
            DialogItemAcquisitionDialog.OverrideEnTankViewParameter? overrideEnTankViewParameter = null,
            bool isShown = false,
            bool isAllShown = false,
            TextId? presentBoxWords = null,
            SystemCue? sound = null,
            Action<int>? onBoards = null
        )
        {
            if (Things.GetItemInsAdd(tag) != null)
                using (root.General.SubCast.ActiveScope())
                    yield return root.Over<ItemGetFlow>(flow =>
                        flow.Setting(
                            tag,
                            customDialogMessage,
                            overrideEnTankViewParameter,
                            isShown,
                            isAllShown,
                            presentBoxWords,
                            sound,
                            onBoards
                        )
                    );
            root.General.UIHeader.Refresh();
        }

        /// <summary>
        /// Asks for a price of any kind and helps who has too little:
        /// <c>var price = Root.Spend(words, new ItemParamData(ItemCategory.Type.STONE, 0, 30)); yield return price; if (!price.IsYes) yield break;</c>
        /// </summary>
        public Spend Spend(string question, params IReadOnlyList<ItemParamData> costs) =>
            root.Spend<ItemConfirmationDialog>(new(), question, costs);

        /// <summary>The same with a dialog of a feature's own, or with more to say.</summary>
        public Spend Spend<T>(PriceTerms terms, string question, params IReadOnlyList<ItemParamData> costs)
            where T : ItemConfirmationDialog
        {
            var spend = new Spend();
            spend.Begin(root, spend.Ask<T>(root, terms, question, costs), costs);
            return spend;
        }

        /// <summary>Makes sure of enough stamina before something is begun: <c>var stamina = Root.NeedStamina(5); yield return stamina; if (!stamina.IsYes) yield break;</c></summary>
        /// <param name="levelLimit">Stands below the ways to recover.</param>
        /// <param name="onLevelLimit">Hears the choice.</param>
        /// <param name="isBattle">False for shortcuts.</param>
        public Question NeedStamina(int amount, LevelLimit? levelLimit = null, Action<bool>? onLevelLimit = null, bool isBattle = true)
        {
            var answer = new Question();
            Recover();
            return answer;

            // Ask again while each snack helps. Without a snack the player doesn't go on, even if a point has grown back meanwhile.
            void Recover()
            {
                if (StaminaRecoveryFlow.Held >= amount)
                {
                    (answer.IsYes, answer.IsDone) = (true, true);
                    return;
                }
                var hasRecovered = false;
                root.Over<StaminaRecoveryFlow>(
                    flow => flow.Setting(isBattle, levelLimit: levelLimit, isNeeded: true),
                    flow =>
                    {
                        hasRecovered = flow.hasRecovered;
                        if (levelLimit == null)
                            return;
                        levelLimit = levelLimit with { IsOn = flow.isLevelLimit };
                        onLevelLimit?.Invoke(flow.isLevelLimit);
                    },
                    onFinish: () =>
                    {
                        if (hasRecovered)
                            Recover();
                        else
                            answer.IsDone = true;
                    }
                );
            }
        }

        /// <summary>Lists everything that something costs, what of it is missing, and where it comes from.</summary>
        /// <param name="spent">What the player has already decided to pay for something else.</param>
        public SceneRequest OpenCosts(
            IReadOnlyList<ItemParamData> costs,
            TextId? title = null,
            IReadOnlyList<ItemParamData>? spent = null
        ) => root.Open<ItemCostDialog>(dialog => dialog.Setting(costs, title ?? Texts.Com.WhatItCosts, spent ?? []));

        /// <summary>Says what a thing is.</summary>
        /// <param name="piece">One of the player's pieces of equipment, to show its own abilities.</param>
        /// <param name="hasPlaces">It lists where more come from.</param>
        public SceneRequest OpenItem(ItemCategory.Type type, int id, long piece = -1, bool hasPlaces = false) =>
            type switch
            {
                ItemCategory.Type.EQUIPMENT when PartyFighters.PieceOf(piece) is { } own => root.Open<EquipDetailDialog>(dialog =>
                    dialog.Setting(own)
                ),
                ItemCategory.Type.SOUL when hasPlaces => root.Open<SoulDetailDialog>(dialog => dialog.Setting(id)),
                ItemCategory.Type.BLUEPRINT when Master.super_equipment_blueprint.GetData(id) is { } plan =>
                    root.Open<SyntheticEquipmentBluePrintDetailDialog>(dialog => dialog.Setting(plan)),
                ItemCategory.Type.DISPATCH => root.Open<DispatchRequestInfoDialog>(dialog =>
                    dialog.Setting(id, dispatchItemExpirationTime: 0)
                ),
                ItemCategory.Type.MULTI_SHARD => root.Open<MultiZPowerDetailDialog>(dialog => dialog.Setup(id, hasPlaces)),
                ItemCategory.Type.EQUIPMENT when Master.item_equipment.GetData(id) is { } kind => root.Open<EquipArchiveDetailDialog>(
                    dialog => dialog.Setting(kind)
                ),
                ItemCategory.Type.TITLE
                    when Master.item_title_param.GetData(id) is { } title
                        && (title.item_invisible_flag == 0 || TitlePlateUtility.UserTitleItemIds.Contains(id)) =>
                    root.Open<TitlePlateDetail>(dialog => dialog.Setup(id)),
                _ => root.Open<ItemDetailDialog>(dialog => dialog.Setting(type, id, hasPlaces)),
            };
    }
}
