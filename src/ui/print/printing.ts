import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { listen } from '@platform/events/listen';
import { Page } from '@platform/page/page';
import { LOADING_MARK } from '@ui/loading/loading-mark';
import { flushSync } from 'react-dom';

const CHECK_MS = 250;
const MOST_CHECKS = 60;

/** Browsers shrink a page up to this width until it fits on the paper. They cut off anything wider. */
const PORTRAIT_WIDTH = 1100;
const LANDSCAPE_WIDTH = 1400;

/** Safari, and every browser on an iPhone, cannot turn the paper. This width leaves room for the margins. */
const SAFARI_WIDTH = 1000;

/** Prints all that is open on the page. First it draws the parts that are far from the view, and waits until they have loaded. */
export class Printing extends Service {
  /** A view can observe this, and change its layout for paper. */
  @tracked accessor isPrinting = false;

  readonly printTask = task(this, { policy: 'drop' }, function* (documentTitle?: string) {
    this.isPrinting = true;

    try {
      let quietChecks = 0;
      for (let check = 0; check < MOST_CHECKS && quietChecks < 2; check++) {
        yield* sleep(CHECK_MS);
        quietChecks = document.querySelector(`main ${LOADING_MARK}`) ? 0 : quietChecks + 1;
      }
      this.use(Page).print(documentTitle);
    } finally {
      this.isPrinting = false;
    }
  });

  constructor(app: App) {
    super(app);

    // If the user prints from the browser's menu, nothing can load first. The browser lays out the paper as soon as these
    // listeners return.
    listen(this, 'beforeprint', () => {
      const { body } = document;
      body.toggleAttribute('data-printing', true);
      body.toggleAttribute('data-wrapped-tables', false);
      flushSync(() => (this.isPrinting = true));

      const width = widestTable();
      const mostWidth = navigator.vendor.startsWith('Apple') ? SAFARI_WIDTH : LANDSCAPE_WIDTH;
      body.toggleAttribute('data-wide-paper', width > PORTRAIT_WIDTH);
      body.toggleAttribute('data-wrapped-tables', width > mostWidth);
      body.style.setProperty('--paper-zoom', String(Math.min(1, mostWidth / widestTable())));
    });
    listen(this, 'afterprint', () => {
      document.body.toggleAttribute('data-printing', false);
      flushSync(() => (this.isPrinting = false));
    });

    listen(this, 'keydown', (event) => {
      // When a browser fills in a form, it sends an event without a key.
      const isAsked = (event.ctrlKey || event.metaKey) && !event.shiftKey && !event.altKey;
      if (!isAsked || event.defaultPrevented || event.key.toLowerCase() !== 'p') return;

      event.preventDefault();
      this.printTask.start();
    });
  }
}

/** Returns the width of the widest table on the page, when each is as narrow as possible. */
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
