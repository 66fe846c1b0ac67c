import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { listen } from '@platform/events/listen';
import { Page } from '@platform/page/page';
import { flushSync } from 'react-dom';

const LOADING = 'main :is(.animate-spin[aria-label], [aria-busy="true"], [data-loading])';
const CHECK_MS = 250;
const MOST_CHECKS = 60;

/** As far as browsers shrink a page to a sheet's width. They cut off the rest. */
const UPRIGHT_WIDTH = 1100;
const TURNED_WIDTH = 1400;

/** Safari, and so every browser on an iPhone, turns no sheet. This leaves room for the page's margins. */
const SAFARI_WIDTH = 1000;

/** Puts on paper what is open on the page: all of it is drawn, also far from the view, and what it loads is waited for. */
export class Printing extends Service {
  /** Observable, so that a view can lay itself out for paper. */
  @tracked accessor isPrinting = false;

  readonly printTask = task(this, { policy: 'drop' }, function* (documentTitle?: string) {
    this.isPrinting = true;

    try {
      let quietChecks = 0;
      for (let check = 0; check < MOST_CHECKS && quietChecks < 2; check++) {
        yield* sleep(CHECK_MS);
        quietChecks = document.querySelector(LOADING) ? 0 : quietChecks + 1;
      }
      this.use(Page).print(documentTitle);
    } finally {
      this.isPrinting = false;
    }
  });

  constructor(app: App) {
    super(app);

    // The browser's own menu waits for nothing: it lays out the paper as soon as these return.
    listen(this, 'beforeprint', () => {
      const { body } = document;
      body.toggleAttribute('data-printing', true);
      body.toggleAttribute('data-wrapped-tables', false);
      flushSync(() => (this.isPrinting = true));

      const width = widestTable();
      const mostWidth = navigator.vendor.startsWith('Apple') ? SAFARI_WIDTH : TURNED_WIDTH;
      body.toggleAttribute('data-wide-paper', width > UPRIGHT_WIDTH);
      body.toggleAttribute('data-wrapped-tables', width > mostWidth);
      body.style.setProperty('--paper-zoom', String(Math.min(1, mostWidth / widestTable())));
    });
    listen(this, 'afterprint', () => {
      document.body.toggleAttribute('data-printing', false);
      flushSync(() => (this.isPrinting = false));
    });

    listen(this, 'keydown', (event) => {
      // An event without a key comes when a browser fills in a form.
      const isAsked = (event.ctrlKey || event.metaKey) && !event.shiftKey && !event.altKey;
      if (!isAsked || event.defaultPrevented || event.key.toLowerCase() !== 'p') return;

      event.preventDefault();
      this.printTask.start();
    });
  }
}

/** How wide the page's widest table is, drawn as narrow as it can be. */
function widestTable(): number {
  const widths = [...document.querySelectorAll<HTMLElement>('main table')].map((table) => {
    const { width } = table.style;
    table.style.width = '0';
    const needed = table.offsetWidth;
    table.style.width = width;

    return needed;
  });

  return Math.max(0, ...widths);
}
