// What passes takes moments; on a machine that is busy with other things, more.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });
