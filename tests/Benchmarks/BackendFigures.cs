using System.Diagnostics;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Benchmarks;

/// <summary>The local back end: how soon it answers, how many profiles it serves, what a large batch costs.</summary>
public static class BackendFigures
{
    private const int Accounts = 10_000;
    private const int Connections = 8;
    private static readonly TimeSpan Measured = TimeSpan.FromSeconds(5);

    public static void Print()
    {
        var folder = Directory.CreateTempSubdirectory("figures").FullName;
        Task.Run(() => Measure(new BackendOptions { DataFolder = folder })).GetAwaiter().GetResult();
        Directory.Delete(folder, recursive: true);
    }

    private static async Task Measure(BackendOptions options)
    {
        Console.WriteLine($"backend: very first start to the first answer {await StartAndAsk(options):0.00} s");
        Console.WriteLine(
            $"backend: later start to the first answer {await StartAndAsk(options):0.00} s (at most 0.5)"
        );

        await using var server = await LocalBackend.Start(options);
        using var http = new HttpClient { BaseAddress = server.Address };
        var tokens = await AddFamilies(http, options);
        Console.WriteLine(
            $"backend: {await Profiles(server, tokens):0} profiles a second with {Accounts} accounts (2000 wanted)"
        );
        await Batch(http);
    }

    private static async Task<double> StartAndAsk(BackendOptions options)
    {
        var start = Stopwatch.GetTimestamp();
        await using var server = await LocalBackend.Start(options);
        using var http = new HttpClient { BaseAddress = server.Address };
        (await http.GetAsync("/api/age-groups")).EnsureSuccessStatusCode();
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    /// <summary>Copies of the sample parent with a child each, since registering hashes a password and takes its time.</summary>
    private static async Task<string[]> AddFamilies(HttpClient http, BackendOptions options)
    {
        var token = await SignIn(http, "/api/account/login", "parent@example.test", "zorvishek");
        await using var connection = new SqliteConnection(
            $"Data Source={Path.Combine(options.DataFolder, "school.db")}"
        );
        connection.Open();
        await using var transaction = connection.BeginTransaction();
        await using var command = connection.CreateCommand();
        command.CommandText = """
            WITH RECURSIVE n(i) AS (SELECT 1000 UNION ALL SELECT i + 1 FROM n WHERE i < 999 + $count)
            INSERT INTO accounts (id, email, name, referral_code) SELECT i, 'p' || i || '@example.test', 'Анна', '' FROM n;
            INSERT INTO children (account_id, name, avatar, birthday, age_group_id, starting_teaching)
            SELECT id, 'Петя', 1, '2022-01-01', 2, '2026-01-01 00:00:00' FROM accounts WHERE id >= 1000;
            """;
        command.Parameters.AddWithValue("$count", Accounts);
        command.ExecuteNonQuery();

        var tokens = Enumerable.Range(0, Accounts).Select(_ => Guid.NewGuid().ToString("N")).ToArray();
        command.CommandText =
            "INSERT INTO tokens (hash, account_id, kind, created_at) VALUES ($hash, $account, 'session', '')";
        command.Parameters.Clear();
        var (hash, account) = (
            command.Parameters.AddWithValue("$hash", ""),
            command.Parameters.AddWithValue("$account", 0)
        );
        for (var i = 0; i < tokens.Length; i++)
        {
            hash.Value = Zorvishek.Backend.Http.Tokens.Hash(tokens[i]);
            account.Value = 1000 + i;
            command.ExecuteNonQuery();
        }
        transaction.Commit();
        return [token, .. tokens];
    }

    private static async Task<double> Profiles(LocalBackend server, string[] tokens)
    {
        var served = 0;
        await Run(TimeSpan.FromSeconds(2)); // the first seconds compile
        served = 0;
        var start = Stopwatch.GetTimestamp();
        var busy = Environment.CpuUsage.TotalTime;
        await Run(Measured);
        busy = Environment.CpuUsage.TotalTime - busy;
        Console.WriteLine(
            $"backend: {busy.TotalMilliseconds / served:0.000} ms of processor time for a profile, on both sides"
        );
        return served / Stopwatch.GetElapsedTime(start).TotalSeconds;

        Task Run(TimeSpan time) =>
            Task.WhenAll(Enumerable.Range(0, Connections).Select(i => Task.Run(() => Ask(i, time))));

        async Task Ask(int connection, TimeSpan time)
        {
            using var http = new HttpClient(new SocketsHttpHandler { MaxConnectionsPerServer = 1 })
            {
                BaseAddress = server.Address,
            };
            var random = new Random(connection);
            var buffer = new byte[1 << 16];
            for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < time; )
            {
                using var request = new HttpRequestMessage(HttpMethod.Get, "/api/profile");
                request.Headers.Authorization = new AuthenticationHeaderValue(
                    "Bearer",
                    tokens[random.Next(tokens.Length)]
                );
                using var answer = await http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead);
                answer.EnsureSuccessStatusCode();
                await using var body = await answer.Content.ReadAsStreamAsync();
                while (await body.ReadAsync(buffer) > 0) { }
                Interlocked.Increment(ref served);
            }
        }
    }

    private static async Task Batch(HttpClient http)
    {
        const int records = 15;
        var token = await SignIn(http, "/api/account/login/staff", "staff@example.test", "zorvishek-staff");
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", token);
        var text = new string('A', 1 << 20);
        var ids = new List<int>();
        for (var i = 0; i < records; i++)
        {
            var form =
                $"hash={Zorvishek.Backend.Storage.RecordHash.Of(Encoding.ASCII.GetBytes(text))}&binary_code={text}";
            var stored = await http.PostAsync(
                "/api/content/store",
                new StringContent(form, Encoding.ASCII, "application/x-www-form-urlencoded")
            );
            ids.Add(
                (await stored.Content.ReadFromJsonAsync<JsonElement>()).GetProperty("data").GetProperty("id").GetInt32()
            );
        }

        var wanted = new { game_data_ids = ids, hashes = ids.Select(_ => "EmptyContentData") };
        var buffer = new byte[1 << 16];
        for (var round = 0; ; round++)
        {
            var allocated = GC.GetTotalAllocatedBytes(precise: true);
            var start = Stopwatch.GetTimestamp();
            using var request = new HttpRequestMessage(HttpMethod.Post, "/api/content/records")
            {
                Content = JsonContent.Create(wanted),
            };
            using var answer = await http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead);
            await using var body = await answer.Content.ReadAsStreamAsync();
            long bytes = 0;
            for (int read; (read = await body.ReadAsync(buffer)) > 0; )
                bytes += read;
            if (round == 0)
                continue;
            var made = (GC.GetTotalAllocatedBytes(precise: true) - allocated) / 1e6;
            Console.WriteLine(
                $"backend: a batch of {records} records, {bytes / 1e6:0.0} MB, in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms, "
                    + $"allocating {made:0.0} MB on both sides"
            );
            return;
        }
    }

    private static async Task<string> SignIn(HttpClient http, string path, string email, string password)
    {
        var form = new Dictionary<string, string> { ["email"] = email, ["password"] = password };
        var answer = await http.PostAsync(path, new FormUrlEncodedContent(form));
        var json = await answer.Content.ReadFromJsonAsync<JsonElement>();
        return json.GetProperty("data").GetProperty("remember_token").GetString()!;
    }
}
