using Vortan.Api;
using Vortan.Core;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>The lessons of the yard, and who is there.</summary>
    public sealed class TrainingData
    {
        private readonly List<TrainingSpotInfo> spots = [];

        /// <summary>Lessons that are over and have not been collected.</summary>
        public int DoneCount =>
            spots.Count(static spot => spot.CharacterId > 0 && TimeFunction.FromUnixTime(spot.TrainingEndDate) <= TimeFunction.NowDateTime);

        /// <summary>What kinds of lessons there are.</summary>
        public GetTrainingTypeResponse? TrainingTypeInfo { get; private set; }

        public void UpdateTrainingTypeInfo(GetTrainingTypeResponse response) => TrainingTypeInfo = response;

        public void UpdateSpotInfoList(IEnumerable<TrainingSpotInfo> list) => spots.AddRange(list);

        public void ClearSpotInfoList() => spots.Clear();

        public List<TrainingSpotInfo> GetSpotInfo() => spots;

        /// <summary>The player has collected the result.</summary>
        public void Leave(int spot)
        {
            if (spots.Find(other => other.TrainingSpotId == spot) is { } left)
                left.CharacterId = CharacterID.Invalid;
        }
    }
}
