/*
 * Connects API and LoginAPI to a TcpListener on this machine and checks answers, lost connections
 * and trust in certificates. Most tests start Serve, which takes one connection and hands its
 * stream to a given talk, then call Connect and wait with Until. The callbacks given to Connect
 * only count in _connected and _lost, and the tests compare these counts. With UsePolling,
 * callbacks wait for Polling, which Until calls while it waits.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Glyphset.Runtime;
using Glyphset.Runtime.IO;
using Glyphset.Runtime.ServerCommon;
using Vortan.Api;
using Vortan.Login.Api;

namespace Vortan.Tests;

/// <summary>Clients against a small server that speaks real bytes, and misbehaves when told to.</summary>
public sealed class LinkTests : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, which Port reads back once the listener has
    /// started.
    /// </summary>
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    /// <summary>
    /// Made by a field initializer, so it is ready when the constructor signs _server with it.
    /// </summary>
    private readonly X509Certificate2 _authority = Certificate("CN=Test authority", null);
    private readonly X509Certificate2 _server;
    private readonly API _api = new() { UsePolling = true };
    private int _connected,
        _lost;

    public LinkTests()
    {
        _server = Certificate("CN=localhost", _authority);
        _listener.Start();
    }

    private int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    public void Dispose()
    {
        _api.Disconnect();
        _listener.Dispose();
    }

    [Theory]
    [InlineData(false, true), InlineData(true, true), InlineData(true, false)]
    public async Task RequestsAreAnsweredAndCounted(bool tls, bool polling)
    {
        _api.UsePolling = polling;
        var server = Serve(
            tls,
            async stream =>
            {
                var reader = new PacketReader();
                var buffer = new byte[4096];
                // A read of 0 bytes means that the client has closed, and ends the loop. One read
                // may bring several packets, hence the inner loop.
                while (await stream.ReadAsync(buffer) is > 0 and var count)
                    foreach (var packet in reader.Pickup(new ByteString(buffer[..count])))
                    {
                        var request = new ProtocolDecoder().DecodeRequest(new ByteStringReader(packet.Unwrap()!))!;
                        // The request's Timestamp goes back as the user data version, which shows
                        // the test how the client numbered its requests. Only Hello is refused,
                        // with status 7.
                        var answer = request.EmptyAnswer(
                            new CommonResponse(1, request.Timestamp),
                            request is HelloRequest ? (short)7 : (short)0
                        )!;
                        // In two pieces, as the network likes to do it.
                        var frame = Packet.Frame(answer).ToArray()!;
                        await stream.WriteAsync(frame.AsMemory(0, 5));
                        await stream.WriteAsync(frame.AsMemory(5));
                    }
            }
        );
        Connect(_api, tls);
        Until(() => _connected == 1);

        short refused = 0;
        _api.Hello(new byte[16], _ => Assert.Fail("refused"), error => refused = error.ResultStatus);
        var versions = new List<long>();
        _api.Send(new GetHomeInfoRequest(), answer => versions.Add(answer.Common.UserDataVersion));
        _api.GetUserCharacter(4, answer => versions.Add(answer.Page));
        Until(() => versions.Count == 2);
        // 7 is the refusal of Hello. Hello was request 1, so GetHomeInfo carried 2; 4 is the page
        // asked for, repeated in the answer.
        Assert.Equal([7, 2, 4], [refused, .. versions]);

        _api.Disconnect();
        // With polling, the state stays Disconnecting until the next Polling. Without it the
        // change may already be complete, so nothing is checked.
        if (polling)
            Assert.Equal(SocketState.Disconnecting, _api.State);
        Until(() => _lost == 1);
        // A request without a connection gets no answer but is still numbered: it is the fourth,
        // so Timestamp is 4.
        _api.GetHomeInfo(_ => Assert.Fail("nobody is there"));
        Assert.Equal((SocketState.Disconnected, 4L), (_api.State, _api.Timestamp));
        // Brings to light what failed in the server's talk, which ends because the client has
        // closed.
        await server;
    }

    [Theory]
    [InlineData("CC8A9000"), InlineData("09CE"), InlineData("81807E00"), InlineData("")]
    public void ABrokenStreamEndsTheConnectionOnce(string hex)
    {
        // Half a frame and the end of the stream, or bytes that are no frame at all.
        var isDropped = hex is "CC8A9000" or "";
        _ = Serve(
            true,
            async stream =>
            {
                await stream.WriteAsync(Convert.FromHexString(hex));
                // Keeps the connection open, so that the loss can come only from the bytes. The
                // client never sends this byte; the read ends when it closes.
                if (!isDropped)
                    await stream.ReadExactlyAsync(new byte[1]);
            }
        );
        Connect(_api, true);
        Until(() => _lost == 1);
        Assert.Equal((SocketState.Disconnected, 1), (_api.State, _connected));
    }

    [Fact]
    public void AServerThatNeverAnswersIsGivenUp()
    {
        // There is no Serve here: the system completes the TCP connection for the listener, but
        // nobody answers the TLS greeting, so the limit has to end the wait.
        _api.ConnectLimit = TimeSpan.FromMilliseconds(300);
        Connect(_api, true);
        Until(() => _lost == 1);
        Assert.Equal(0, _connected);
    }

    [Fact]
    public void OnlyTheServerThatWasMeantIsTrusted()
    {
        // The store isn't empty, but its authority did not sign the server's certificate; trusted:
        // false keeps out the one that did.
        _api.CertStore.Add(Certificate("CN=Another authority", null));
        _ = Serve(true, _ => Task.CompletedTask);
        Connect(_api, true, trusted: false);
        Until(() => _lost == 1);

        // The game server's address comes from the login server; the login server has to prove its name.
        var login = new LoginAPI { UsePolling = true };
        _ = Serve(true, _ => Task.CompletedTask);
        // The authority is known this time, but the certificate names only localhost, so a numeric
        // address has to fail.
        Connect(login, true, host: "127.0.0.1");
        Until(() => _lost == 2, login);
        Assert.Equal(0, _connected);
        // Waits for a byte that never comes, which keeps the connection open until login
        // disconnects.
        _ = Serve(true, stream => stream.ReadExactlyAsync(new byte[1]).AsTask());
        Connect(login, true);
        Until(() => _connected == 1, login);
        login.Disconnect();
    }

    /// <summary>The first address belongs to nobody: depending on the network, it refuses or is silent.</summary>
    [Fact]
    public async Task AnAddressThatLeadsNowhereHoldsNobodyUp()
    {
        // The listener is at the second address only. The system accepts for it, so no Serve is
        // needed.
        using var socket = await Tcp.Reach([IPAddress.Parse("192.0.2.1"), IPAddress.Loopback], Port);
        Assert.Equal(_listener.LocalEndpoint, socket.RemoteEndPoint);
    }

    /// <summary>Nobody has the addresses for documentation, and no way leads to the broadcast address.</summary>
    [Theory]
    [InlineData("127.0.0.1", "127.0.0.1", false)]
    [InlineData("192.0.2.1", "127.0.0.1", true)]
    [InlineData("192.0.2.1", "255.255.255.255", false)]
    [InlineData("192.0.2.1", "255.255.255.255 127.0.0.1", true)]
    [InlineData("2001:db8::1", "2001:db8::2 127.0.0.1", true)]
    public void AConnectionIsLeftBehindWhenAnotherNetworkLeadsToTheServer(string here, string there, bool expected) =>
        Assert.Equal(
            expected,
            Tcp.HasMoved(IPAddress.Parse(here), there.Split(' ').Select(address => new IPEndPoint(IPAddress.Parse(address), Port)))
        );

    /// <summary>
    /// Connect adds the authority to the new store, too, and that alone would be enough for this
    /// server. The wrong mark must still prevent the connection, even though it belongs to the very
    /// authority that signed the certificate.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void AMarkTrustsOneCertificate(bool isRight)
    {
        var meant = isRight ? _server : _authority;
        _api.CertStore = new CertStore { Mark = CertStore.MarkOf(meant) };
        _ = Serve(true, stream => stream.ReadExactlyAsync(new byte[1]).AsTask());
        Connect(_api, true);
        // Either outcome ends the wait, so a wrong result fails in the comparison below and not by
        // running out of time.
        Until(() => _connected + _lost == 1);
        Assert.Equal((isRight, !isRight), (_connected == 1, _api.CertStore.IsRefused));
    }

    private void Connect(ServerLink link, bool tls, bool trusted = true, string host = "localhost")
    {
        // Goes into the store the link has at this moment, so a test that replaces CertStore must
        // do it before Connect.
        if (trusted)
            link.CertStore.Add(_authority);
        link.UseSSL = tls;
        link.Connect(host, Port, () => _connected++, () => _lost++);
    }

    /// <summary>
    /// Polls _api unless another link is given. A test that waits for login has to pass it, or
    /// login's callbacks would not run.
    /// </summary>
    private void Until(Func<bool> condition, ServerLink? link = null) =>
        Patience.Until(condition, static () => "Nothing happened", (link ?? _api).Polling);

    /// <summary>
    /// Takes a single connection, so each Connect that needs an answering server needs its own
    /// call. When talk returns, the client is disposed and the connection ends; a talk that is to
    /// keep it open has to go on waiting.
    /// </summary>
    private async Task Serve(bool tls, Func<Stream, Task> talk)
    {
        using var client = await _listener.AcceptTcpClientAsync();
        Stream stream = client.GetStream();
        try
        {
            if (tls)
            {
                var secure = new SslStream(stream);
                await secure.AuthenticateAsServerAsync(_server);
                stream = secure;
            }
            await talk(stream);
        }
        catch (IOException)
        { /* The client left. */
        }
    }

    /// <summary>
    /// Without an issuer this makes a self-signed authority; with one, a certificate for localhost
    /// that the issuer has signed.
    /// </summary>
    private static X509Certificate2 Certificate(string name, X509Certificate2? issuer)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest(name, key, HashAlgorithmName.SHA256);
        request.CertificateExtensions.Add(new X509BasicConstraintsExtension(issuer == null, false, 0, true));
        var (from, to) = (DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        if (issuer == null)
            return request.CreateSelfSigned(from, to);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName("localhost");
        request.CertificateExtensions.Add(names.Build());
        // The issuer's own dates are used because Create refuses a period that reaches beyond
        // them. Its result has no private key, so the key is added.
        using var signed = request.Create(issuer, issuer.NotBefore, issuer.NotAfter, [1]).CopyWithPrivateKey(key);
        // Exported and loaded again because TLS on Windows can't use a key that exists only in
        // memory.
        return X509CertificateLoader.LoadPkcs12(signed.Export(X509ContentType.Pkcs12), null);
    }
}
