namespace Vortan.Api
{
    [Limit(2)]
    public sealed partial class String2;

    [Limit(3)]
    public sealed partial class String3;

    [Limit(7)]
    public sealed partial class String7;

    [Limit(8)]
    public sealed partial class String8;

    [Limit(10)]
    public sealed partial class String10;

    [Limit(16)]
    public sealed partial class String16;

    [Limit(30)]
    public sealed partial class String30;

    [Limit(32)]
    public sealed partial class String32;

    [Limit(50)]
    public sealed partial class String50;

    [Limit(64)]
    public sealed partial class String64;

    [Limit(100)]
    public sealed partial class String100;

    [Limit(120)]
    public sealed partial class String120;

    [Limit(128)]
    public sealed partial class String128;

    [Limit(256)]
    public sealed partial class String256;

    [Limit(500)]
    public sealed partial class String500;

    [Limit(1000)]
    public sealed partial class String1000;

    [Limit(1200)]
    public sealed partial class String1200;

    [Limit(5000)]
    public sealed partial class String5000;
}

namespace Vortan.Login.Api
{
    [Limit(2)]
    public sealed partial class String2;

    [Limit(10)]
    public sealed partial class String10;

    [Limit(64)]
    public sealed partial class String64;

    [Limit(128)]
    public sealed partial class String128;

    [Limit(256)]
    public sealed partial class String256;

    [Limit(1200)]
    public sealed partial class String1200;
}
