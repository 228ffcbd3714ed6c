/** What the page knows before a test hands it a host of its own: the system that it runs on. */
Object.assign(globalThis, { host: { platform: "linux" } });
