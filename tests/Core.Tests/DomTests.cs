/*
 * Takes a small document through JSON and back while part of its values travels in a
 * ReferenceHolder beside it. A Step writes only indices into its JSON; the serialize hooks fill
 * the holder, and the deserialize hooks fetch the values from it. The second test covers the text
 * form of gradients and curves.
 */
using Vortan.Core;
using Vortan.Core.Dom;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Tests;

public class DomTests
{
    private sealed class Step : ReferableBase<Document>
    {
        public SGuidObject next;
        public ObjectReference<string> effect = new();
        public int place = -1;

        [NonSerialized]
        public Vector3 offset;

        public override void OnSerializeReference(Document root)
        {
            // The count before adding is the index of the new entry: 0 for the first vector, 1 for
            // the next.
            place = root.referenceHolder.vectors.Count;
            root.referenceHolder.vectors.Add(offset);
        }

        /// <summary>
        /// Needs place and resourceIndex to be read from the JSON already.
        /// </summary>
        public override void OnDeserializeReference(Document root)
        {
            offset = root.referenceHolder.DeserializeVector(place);
            effect.OnDeserializeReference(root, effect.resourceIndex);
        }
    }

    private sealed class Document : Root
    {
        public List<Step> steps = [];

        public override void OnSerialize() => steps.ForEach(s => s.OnSerializeReference(this));

        public override void OnDeserialize() => steps.ForEach(s => s.OnDeserializeReference(this));
    }

    [Fact]
    public void ADocumentFindsItsSideTableAgain()
    {
        var (a, b) = (new Step { offset = new Vector3(1, 2, 3) }, new Step());
        a.next = b.guid;
        var text = new JsonDom<Document>();
        var holder = text.LoadFromRootObject(new Document { steps = [a, b] });
        a.effect.resourceIndex = holder.SerializeResourceReference("fire");
        // The resource index is known only after the first load has given a holder, so loading
        // again brings it into the JSON.
        text.LoadFromRootObject(new Document { steps = [a, b] });
        holder.curves.Add(Curve.Linear(0, 0, 1, 2));

        var stored = StoredFields.FromJson<ReferenceHolder>(StoredFields.ToJson(holder));
        stored.resources[0].reference = "the fire";
        var read = new JsonDom<Document>(text.jsonDocument).GetRootObject(stored)!;

        Assert.Equal(new Vector3(1, 2, 3), read.steps[0].offset);
        Assert.Equal(read.steps[1].guid, read.steps[0].next);
        Assert.Equal("the fire", read.steps[0].effect.reference);
        Assert.Equal(1, stored.DeserializeCurve(0).Evaluate(0.5f));
        // Indices outside the tables give defaults instead of throwing.
        Assert.Equal(
            (Color.White, "", Vector3.Zero),
            (stored.DeserializeColor(5), stored.DeserializeString(-1), stored.DeserializeVector(9))
        );
    }

    [Fact]
    public void GradientsAndCurvesAreOneLineOfText()
    {
        // Colour keys come before the equals sign, alpha keys after it, and a bar ends each key.
        var text = """{"c":{"r":1,"g":0,"b":0,"a":1},"t":0.25}|{"c":{"r":0,"g":0,"b":1,"a":1},"t":0.75}|={"a":0.5,"t":0}|""";
        Assert.Equal(text, GradientSerializer.Serialize(GradientSerializer.Deserialize(text)));
        Assert.Equal("""{"it":0,"ot":1,"t":0,"v":2}|""", CurveSerializer.Serialize(new Curve(new CurveKey(0, 2, 0, 1))));
        Assert.Empty(CurveSerializer.Deserialize("").Keys);
    }
}
