import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { listen } from '@platform/events/listen';
import { isSaveShortcut } from '@ui/forms/use-save-shortcut';

const FIELDS = '[data-control]:not(:disabled)';
const CONTROLS = `${FIELDS}, button:not(:disabled), a[href]`;
const CHOICES = '[role=option], [role^=menuitem], [role=listbox], [aria-autocomplete]';
const OPENED = '[aria-haspopup][aria-expanded=true]';
const KEYS = new Set(['Enter', ' ', 'Escape']);
const CHECK_MS = 50;
const CHECKS = 20;
/** A form, or a button that saves by itself, stays until that is through. */
const CHECKS_OF_SAVE = 600;

/**
 * A button that adds a row or opens an editor leads on into it, and so does a select that adds what is chosen. Whatever
 * vanishes once it has done its work (a button with what it removed, a form that was sent, a choice that brings another form)
 * hands the focus to what came in its place, or to its neighbours. Without this, a keyboard's user is left beside the new
 * field, or nowhere.
 */
export class FocusKeeper extends Service {
  /** Where the last button was pressed on the page itself. A dialog that closes was opened from there. */
  private opener: Place | undefined;

  start(): void {
    // Before the button acts, which is when it is let go.
    const follow = ({ target }: Event, isTouch = false) => {
      const origin = target instanceof Element && originOf(target);
      if (!origin) return this.followTask.cancelAll();

      const place = placeOf(origin);
      if (!origin.closest('[role=dialog]')) this.opener = place;
      this.followTask.start(place, new Set(document.querySelectorAll(FIELDS)), isTouch);
    };

    listen(this, 'pointerdown', (event) => follow(event, event.pointerType === 'touch'), { capture: true });
    listen(this, 'keydown', (event) => (KEYS.has(event.key) || isSaveShortcut(event)) && follow(event), {
      capture: true,
    });
    // Whoever scrolls on looks at something else. A finger that scrolls is taken from the page.
    for (const type of ['wheel', 'pointercancel'] as const)
      listen(this, type, () => this.followTask.cancelAll(), { capture: true, passive: true });
  }

  private readonly followTask = task(
    this,
    { policy: 'restartable' },
    function* (place: Place, before: ReadonlySet<Element>, isTouch: boolean) {
      const { origin, ancestors } = place;
      let wasInView = true;
      const router = this.use(Router);
      const { current: page } = router;
      const pressed = document.activeElement;
      const dialog = ancestors.find((element) => element.getAttribute('role') === 'dialog');
      const form = dialog ?? origin.closest('form');
      let mostChecks = form ? CHECKS_OF_SAVE : CHECKS;
      // A select that adds what is chosen is blank before and after. A filter may only have become so.
      const wasBlank = 'blank' in origin.dataset;

      for (let check = 0, lostChecks = 0; check < mostChecks && lostChecks < CHECKS; check++) {
        yield* sleep(CHECK_MS);

        if (origin.isConnected) wasInView = isInView(origin);
        // A form disables its fields meanwhile, and gives the focus back itself.
        if (origin.isConnected && ('pending' in origin.dataset || form?.querySelector('[data-pending]'))) {
          mostChecks = CHECKS_OF_SAVE;
          continue;
        }

        const { activeElement } = document;
        // Safari gives the focus to no button, but to what is around it. So does a page that opens.
        const isAround =
          ancestors.some((element) => element === activeElement) && router.current?.path === page?.path;
        // A dialog keeps hold of the focus: it goes to the first control when the button has gone.
        const isCaught =
          !origin.isConnected && (isAround || activeElement === dialog?.querySelector(CONTROLS));
        const hasFocus = activeElement && activeElement !== document.body && !isCaught;
        // Some phones give the focus to no button.
        const isLost = !hasFocus && !(isTouch && origin.isConnected);
        if (!isLost && !isAround && activeElement !== origin && activeElement !== pressed) return;
        if (isLost) lostChecks++;

        const isAdding = 'adds' in origin.dataset || (wasBlank && 'blank' in origin.dataset);
        const isLeadingOn = !isTouch && (isLost || (isAdding && check < CHECKS));
        const added = isLeadingOn && nearestNewField(ancestors, before);
        // A list that loads anew may bring fields far down the page, which did not come in the button's place.
        if (added && (!isLost || isInView(added))) return added.focus();

        // What comes in its place may still be on its way.
        if (isLost && lostChecks === CHECKS / 2) {
          const next = nearestLeft(place) ?? (this.opener && nearestLeft(this.opener));
          // On a touch screen a focused field brings up the keyboard, over what the user is looking at.
          if (!isTouch) (next ?? document.querySelector('main'))?.focus({ preventScroll: true });
          // It is above the view if the button stood at the end of a long panel. A row leaves a wide table where it is.
          const row = next?.closest('tr') ?? next;
          // It is below if the button has brought something, such as earlier messages, which the user then reads.
          const isBelow = row && row.getBoundingClientRect().top >= window.innerHeight;
          if (wasInView && !isBelow) row?.scrollIntoView({ block: 'nearest' });
          return;
        }
      }
    },
  );
}

/** The button or field that is used, or for a choice in a list or a menu the control that opened it. */
function originOf(target: Element): HTMLElement | null {
  const opener = target.closest(CHOICES) && [...document.querySelectorAll<HTMLElement>(OPENED)].at(-1);

  return opener || target.closest<HTMLElement>(':is(main, [role=dialog]) :is(button, input, textarea)');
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

/** A control, and what stood around it when it was used. */
interface Place {
  origin: HTMLElement;
  /** From its parent outwards. */
  ancestors: readonly Element[];
  /** All controls, in the order of the page, and those of them that follow it. */
  controls: readonly HTMLElement[];
  later: readonly HTMLElement[];
}

function placeOf(origin: HTMLElement): Place {
  const controls = [...document.querySelectorAll<HTMLElement>(CONTROLS)];
  const { top } = origin.getBoundingClientRect();
  // A bar that sticks to the top of the window stands before rows that the user has scrolled past.
  const later = controls.filter(
    (control) =>
      origin.compareDocumentPosition(control) & Node.DOCUMENT_POSITION_FOLLOWING &&
      control.getBoundingClientRect().bottom >= top,
  );

  return { origin, ancestors: ancestorsOf(origin), controls, later };
}

/**
 * The control itself or, of those that are left nearest to it, the next one. In a list that is the next row's. Where there is none,
 * what came in its place is entered at its first control, since the last often deletes it.
 */
function nearestLeft({ origin, ancestors, controls, later }: Place): HTMLElement | undefined {
  if (origin.isConnected && origin.matches(CONTROLS)) return origin;

  const around = ancestors.find((element) => element.isConnected && element.querySelector(CONTROLS));
  const next = later.find((control) => around?.contains(control) && control.matches(CONTROLS));
  const left = [...(around?.querySelectorAll<HTMLElement>(CONTROLS) ?? [])];

  return next ?? left.find((control) => !controls.includes(control)) ?? left.at(-1);
}

function isInView(element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect();

  return top < window.innerHeight && bottom >= 0;
}

/** Within the page: the body's first control is the link that skips to the content. */
function ancestorsOf({ parentElement: parent }: Element): Element[] {
  return parent && parent !== document.body ? [parent, ...ancestorsOf(parent)] : [];
}
