/*
 * Compares a select of 5,000 options with one of 50 while it is mounted, opened and searched. One
 * function runs inside the page and times all three steps for one button; the code outside
 * collects the rounds and divides the medians step by step. The figures are ratios, so they depend
 * less on the speed of the machine than milliseconds would.
 */
import { chromium } from '@playwright/test';
import { chromiumLaunchOptions, installChromiumIfMissing } from '@testing/browser/chromium';
import { serveGallery } from '@testing/serve-gallery';
import type { Figure } from './runner/figure';

const STEPS = ['mounting', 'opening', 'typing in'] as const;
/**
 * An odd number, so that the median is a real middle value: 41 >> 1 is 20, the index of the 21st.
 */
const ROUNDS = 41;

/** Runs in the page: the milliseconds from each action until its result is laid out, in the order of `STEPS`. */
async function timeRound(buttonText: string): Promise<number[]> {
  // Playwright sends the function to the page as source text, so its helpers have to be inside it
  // and it cannot use the constants of this module.
  const button = (text: string) =>
    [...document.querySelectorAll('button')].find((each) => each.textContent === text);

  async function time(act: () => void, result: string): Promise<number> {
    // Lets a frame pass first, so that drawing left over from the previous step is not charged to
    // this one.
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

    const startedAt = performance.now();
    act();
    // Gives updates that the action has queued as microtasks their turn before the result is
    // looked for.
    await Promise.resolve();

    // Asking for the box forces the layout, which makes it part of the time. A missing result
    // throws, as it would otherwise pass for a fast one.
    if (!document.querySelector(result)?.getBoundingClientRect()) throw new Error(`${result} did not appear`);
    return performance.now() - startedAt;
  }

  const show = button(buttonText);
  const times = [
    await time(() => show?.click(), '[name=fleet]'),
    await time(
      () => document.querySelector<HTMLElement>('[name=fleet]')?.click(),
      '[role=dialog] [role=option]',
    ),
    // "1" leaves enough matches to fill the open list at either length, and the second row changes.
    await time(() => {
      const search = document.querySelector('[role=dialog] input');
      // Calls the prototype's setter on the input. A plain assignment would go through the setter
      // that React puts on the element, and React would then see no change in the event.
      Reflect.set(HTMLInputElement.prototype, 'value', '1', search);
      search?.dispatchEvent(new Event('input', { bubbles: true }));
    }, '[role=dialog] [aria-posinset="2"][title="Truck 10"]'),
  ];

  // Removes the select, so that the next round mounts it again.
  button('Hide')?.click();
  return times;
}

export async function measure(): Promise<Figure[]> {
  installChromiumIfMissing();
  const gallery = await serveGallery();
  const browser = await chromium.launch(chromiumLaunchOptions());

  try {
    const page = await browser.newPage();
    await page.goto(gallery.urlFor('selects'));
    await page.getByText('Show 50', { exact: true }).scrollIntoViewIfNeeded();

    // Taking turns spreads any load on the machine over both.
    const [few, many]: [number[][], number[][]] = [[], []];
    while (few.length < ROUNDS) {
      few.push(await page.evaluate(timeRound, 'Show 50'));
      many.push(await page.evaluate(timeRound, 'Show 5,000'));
    }

    const median = (rounds: number[][], step: number) =>
      rounds.map((times) => times[step] ?? Number.NaN).toSorted((a, b) => a - b)[ROUNDS >> 1] ?? Number.NaN;

    // Medians of 6 ms for the long list and 4 ms for the short one give 1.5, which is within the
    // budget of 2.
    return STEPS.map((name, step) => ({
      name: `${name} a select of 5,000 options, against one of 50`,
      value: median(many, step) / median(few, step),
      budget: 2,
      unit: '×',
    }));
  } finally {
    await browser.close();
    await gallery.close();
  }
}
