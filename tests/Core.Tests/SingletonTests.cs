/*
 * Checks that the first Service in a world keeps the singleton's place until its object is
 * destroyed: a second one ceases to exist at once, and only after the destruction can a third take
 * over.
 */
using Vortan.Core;
using Vortan.Engine;

namespace Vortan.Tests;

public class SingletonTests
{
    private sealed class Service : SingletonBehaviour<Service>;

    [Fact]
    public void TheFirstOfItsKindStaysUntilItsObjectEnds()
    {
        using var world = new World();
        using var _ = world.Enter();
        Assert.False(Service.IsExist);
        var first = new SceneObject("first").Add(new Service());
        var second = new SceneObject("second").Add(new Service());
        Assert.Same(first, Service.Instance);
        Assert.False(second.Exists());

        // The place belongs to the entered world, so another world starts empty.
        using (var other = new World())
        using (other.Enter())
            Assert.False(Service.IsExist);

        first.Owner.Destroy();
        Assert.False(Service.IsExist);
        Assert.Null(Service.Instance);
        var third = new SceneObject("third").Add(new Service());
        Assert.Same(third, Service.Instance);
    }
}
