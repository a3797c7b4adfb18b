using System.Security.Cryptography.X509Certificates;
using Glyphset.Runtime.Actors;
using Org.BouncyCastle.Tls;
using Org.BouncyCastle.Tls.Crypto.Impl.BC;

namespace Glyphset.Runtime.IO;

/// <summary>The client side of TLS between a stream socket and its owner, who hears of the connection once the handshake is done.</summary>
public sealed class TlsClientAdapter(CertificateValidator validator) : ISocketDelegate
{
    // Received and sent bytes come on different threads, and the protocol object takes one at a time.
    private readonly Lock _lock = new();
    private TlsClientProtocol? _tlsClient;

    public ActorRef Handler { get; set; } = null!;
    public ActorRef Socket { get; set; } = null!;

    public void Tell(ActorRef? sender, object message)
    {
        lock (_lock)
            switch (message)
            {
                case ByteString bytes when _tlsClient != null:
                    _tlsClient.OfferInput(bytes.ToArray());
                    if (_tlsClient.GetAvailableInputBytes() is > 0 and var count)
                    {
                        var plain = new byte[count];
                        _tlsClient.ReadInput(plain, 0, count);
                        Handler.Tell(new ByteString(plain));
                    }
                    Flush(_tlsClient);
                    break;
                case ForwardedBytes { Bytes: var bytes } when _tlsClient != null:
                    _tlsClient.WriteApplicationData(bytes.ToArray());
                    Flush(_tlsClient);
                    break;
                case SocketMessage.Connected:
                    _tlsClient = new TlsClientProtocol();
                    _tlsClient.Connect(new TlsSessionClient(validator, () => Handler.Tell(SocketMessage.Connected)));
                    Flush(_tlsClient);
                    break;
                case SocketMessage other:
                    if (other == SocketMessage.Disconnected)
                        _tlsClient = null;
                    Handler.Tell(other);
                    break;
            }
    }

    private void Flush(TlsClientProtocol client)
    {
        if (client.GetAvailableOutputBytes() is not (> 0 and var count))
            return;
        var records = new byte[count];
        client.ReadOutput(records, 0, count);
        Socket.Tell(this, new ByteString(records));
    }

    private sealed class TlsSessionClient(CertificateValidator validator, Action done) : DefaultTlsClient(new BcTlsCrypto())
    {
        public override TlsAuthentication GetAuthentication() => new DefaultTlsAuthentication(validator);

        public override void NotifyHandshakeComplete()
        {
            base.NotifyHandshakeComplete();
            Logger.Info("TLS Handshake Complete");
            done();
        }
    }

    private sealed class DefaultTlsAuthentication(CertificateValidator validator) : TlsAuthentication
    {
        public TlsCredentials? GetClientCredentials(Org.BouncyCastle.Tls.CertificateRequest certificateRequest) => null;

        public void NotifyServerCertificate(TlsServerCertificate serverCertificate)
        {
            var certificates = new X509Certificate2Collection();
            foreach (var entry in serverCertificate.Certificate.GetCertificateList())
                certificates.Add(X509CertificateLoader.LoadCertificate(entry.GetEncoded()));
            if (!validator.Validate(certificates))
                throw new TlsFatalAlert(AlertDescription.bad_certificate, "Unknown cert");
        }
    }
}
