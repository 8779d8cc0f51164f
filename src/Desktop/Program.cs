Console.WriteLine("Школа Зорвишек");
