/** For `page.addInitScript(hurry, { 60000: 2000 })`: pauses of a minute then last two seconds. */
export function hurry(pauses: Readonly<Record<number, number>>): void {
  const wait = globalThis.setTimeout;
  const hurried = (callback: () => void, ms = 0) => wait(callback, pauses[ms] ?? ms);

  Object.assign(globalThis, { setTimeout: hurried });
}
