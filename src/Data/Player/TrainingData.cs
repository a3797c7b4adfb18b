using Vortan.Core;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>Training spots, and badges for trainings that have ended.</summary>
    public sealed class TrainingData
    {
        private readonly List<Api.TrainingSpotInfo> spots = [];

        public Api.GetTrainingTypeResponse? TrainingTypeInfo { get; private set; }

        /// <summary>What the training field has not shown yet, and what the list of categories has not.</summary>
        public Info field { get; } = new();
        public Info cateogry { get; } = new();

        public void UpdateTrainingTypeInfo(Api.GetTrainingTypeResponse response) => TrainingTypeInfo = response;

        public void UpdateSpotInfoList(IEnumerable<Api.TrainingSpotInfo> list) => spots.AddRange(list);

        public void ClearSpotInfoList() => spots.Clear();

        public List<Api.TrainingSpotInfo> GetSpotInfo() => spots;

        public sealed class Info
        {
            private readonly List<Data> list = [];

            public IReadOnlyList<Data> dataList => list;
            public int doneTrainingCount => list.Count(static data => data.IsOver);
            public int doneBadgeCount => list.Count(static data => data.isDone || data.IsOver);

            public void UpdateData(int id, long timeStamp)
            {
                if (list.Find(data => data.id == id) is not { } data)
                    list.Add(data = new Data(id));
                data.UpdateTimeStamp(timeStamp, isDone: false);
            }

            /// <summary>Marks what has ended as done.</summary>
            public void UpdateData()
            {
                foreach (var data in list)
                    if (data.IsOver)
                        data.UpdateTimeStamp(0, isDone: true);
            }

            /// <summary>The player has collected the result.</summary>
            public void RemoveData(int id) => list.RemoveAll(data => data.id == id);
        }

        public sealed class Data(int id)
        {
            public int id { get; } = id;

            /// <summary>The end of the training, 0 when none runs.</summary>
            public long timeStamp { get; private set; }
            public bool isDone { get; private set; }
            public bool IsOver => timeStamp != 0 && TimeFunction.FromUnixTime(timeStamp) <= TimeFunction.NowDateTime;

            public void UpdateTimeStamp(long timeStamp, bool isDone) => (this.timeStamp, this.isDone) = (timeStamp, isDone);
        }
    }
}
