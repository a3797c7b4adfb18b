namespace Vortan.Api;

/// <summary>One byte on the wire.</summary>
public enum CandidateType { Host, Srflx, Prflx, Relay, Srflx2 }

/// <summary>Account services; one byte on the wire.</summary>
public enum SnsType { Facebook, Twitter, Google, Hl, Apple }
