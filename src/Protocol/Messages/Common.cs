namespace Vortan.Api;

[Record]
public partial class CommonResponse(long serverTime, long userDataVersion);
