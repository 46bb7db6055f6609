namespace response;

/// <summary>What only the server knows of a piece of furniture. It is saved, but not sent.</summary>
partial class UserFurniture
{
    public string byproducts { get; set; } = "";
}
