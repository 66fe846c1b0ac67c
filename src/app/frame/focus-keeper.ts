import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { listen } from '@platform/events/listen';

const FIELDS = '[data-control]:not(:disabled)';
const CONTROLS = `${FIELDS}, button:not(:disabled), a[href]`;
const CHECK_MS = 50;
const CHECKS = 20;

/**
 * A button that adds a row or opens an editor leads on into it, and one that vanishes with what it removed hands the focus
 * to its neighbours. Without this, a keyboard's user is left beside the new field, or nowhere.
 */
export class FocusKeeper extends Service {
  /** The last button pressed on the page itself. A dialog that closes was opened from it. */
  private opener: HTMLElement | null = null;

  start(): void {
    // Before the button acts, which is when it is let go.
    const follow = ({ target }: Event) => {
      const button =
        target instanceof Element && target.closest<HTMLElement>('main button, [role=dialog] button');
      if (!button) return;

      if (!button.closest('[role=dialog]')) this.opener = button;
      this.followTask.start(button, ancestorsOf(button), new Set(document.querySelectorAll(FIELDS)));
    };

    // On a touch screen a focused field brings up the keyboard, over what the user is looking at.
    listen(this, 'pointerdown', (event) => event.pointerType !== 'touch' && follow(event), { capture: true });
    listen(this, 'keydown', (event) => (event.key === 'Enter' || event.key === ' ') && follow(event), {
      capture: true,
    });
  }

  private readonly followTask = task(
    this,
    { policy: 'restartable' },
    function* (button: HTMLElement, ancestors: readonly Element[], before: ReadonlySet<Element>) {
      for (let check = 0; check < CHECKS; check++) {
        yield* sleep(CHECK_MS);

        const { activeElement } = document;
        const isLost = !activeElement || activeElement === document.body;
        if (!isLost && activeElement !== button) return;

        const isLeadingOn = isLost || 'adds' in button.dataset;
        const added = isLeadingOn && nearestNewField(ancestors, before);
        // A list that loads anew may bring fields far down the page, which did not come in the button's place.
        if (added && (!isLost || isInView(added))) return added.focus();

        // What comes in its place may still be on its way.
        if (isLost && check === CHECKS / 2) {
          const around = ancestors.find((element) => element.isConnected && element.querySelector(CONTROLS));
          if (around) return around.querySelector<HTMLElement>(CONTROLS)?.focus();

          const opener = this.opener?.isConnected ? this.opener : document.querySelector('main');
          return opener?.focus({ preventScroll: true });
        }
      }
    },
  );
}

/** Something else on the page may have drawn fields meanwhile, so those beside the button come first. */
function nearestNewField(
  ancestors: readonly Element[],
  before: ReadonlySet<Element>,
): HTMLElement | undefined {
  for (const ancestor of ancestors) {
    const fields = ancestor.isConnected ? [...ancestor.querySelectorAll<HTMLElement>(FIELDS)] : [];
    const added = fields.find((field) => !before.has(field));
    if (added) return added;
  }
  return undefined;
}

function isInView(element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect();

  return top < window.innerHeight && bottom >= 0;
}

/** Within the page: the body's first control is the link that skips to the content. */
function ancestorsOf({ parentElement: parent }: Element): Element[] {
  return parent && parent !== document.body ? [parent, ...ancestorsOf(parent)] : [];
}
