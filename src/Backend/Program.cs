Console.WriteLine("Orivane");
