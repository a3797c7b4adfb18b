namespace Vortan.Content.Motions;
public enum Temper { Steady, Heavy, Elegant, Lively, Sly }
