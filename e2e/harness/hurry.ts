/** For `page.addInitScript(hurry, { 60000: 2000 })`: pauses of a minute then last two seconds. */
export function hurry(pauses: Readonly<Record<number, number>>): void {
  const { setTimeout: wait, fetch: ask } = globalThis;
  let openRequests = 0;
  let lastEndedAt = 0;

  // The page may ask for more as soon as it has read a response.
  const isAsking = () => openRequests > 0 || performance.now() < lastEndedAt + 100;

  function hurried(callback: () => void, ms = 0): number {
    const pause = pauses[ms];
    if (pause === undefined) return Number(wait(callback, ms));

    // This may be the time limit of a request, whose response has to come first. `clearTimeout` ends an interval too.
    // Looks again soon, because a second poll may have a request open whenever this one's pause ends.
    const dueAt = performance.now() + pause;
    const timer = window.setInterval(() => {
      if (performance.now() < dueAt || isAsking()) return;
      clearInterval(timer);
      callback();
    }, 50);
    return timer;
  }

  async function counted(...request: Parameters<typeof fetch>): Promise<Response> {
    openRequests += 1;
    const close = () => {
      openRequests -= 1;
      lastEndedAt = performance.now();
    };

    try {
      const response = await ask(...request);
      // On a busy machine a long body arrives well after its headers.
      response.clone().arrayBuffer().then(close, close);
      return response;
    } catch (failure) {
      close();
      throw failure;
    }
  }

  Object.assign(globalThis, { setTimeout: hurried, fetch: counted });
}
