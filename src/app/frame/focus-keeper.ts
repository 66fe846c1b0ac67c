import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { listen } from '@platform/events/listen';
import { isSaveShortcut } from '@ui/forms/use-save-shortcut';

const FIELDS = '[data-control]:not(:disabled)';
const CONTROLS = `${FIELDS}, button:not(:disabled), a[href]`;
const DIALOG = '[role=dialog], [role=alertdialog]';
const CHOICES = '[role=option], [role^=menuitem], [role=listbox], [aria-autocomplete]';
const OPENED = '[aria-haspopup][aria-expanded=true]';
const PRESSES = new Set(['Enter', ' ', 'Escape']);
const MOVES = /^(Tab|Arrow|Page|Home|End)/;
const CHECK_MS = 50;
const CHECKS_FOR_A_FIELD = 20;
const CHECKS_WHEN_GONE = 10;
/** A control may go only after a slow save. */
const MOST_CHECKS = 600;

/**
 * A button or a select that adds a field leads on into it, and so does a button that gives way to one. Where a control goes once
 * it has done its work, the focus stands in its place, beside the next one.
 */
export class FocusKeeper extends Service {
  /** Where controls were last used: in the dialog on top, in those beneath it, and on the page itself. */
  private places: readonly Place[] = [];
  /** The page that they are on. The next one has none of them. */
  private path: string | undefined;

  start(): void {
    // Whoever moves on stays there, also when a dialog closes later that no control of the page has opened.
    const moveOn = ({ target }: Event) => {
      const isHere = (place: Place) => target instanceof Node && surfaceOf(place)?.contains(target);

      this.followTask.cancelAll();
      this.places = this.places.filter((place) => place.origin.isConnected || !isHere(place));
    };
    // Before the control acts, which is when it is let go.
    const follow = ({ target }: Event) => {
      const origin = target instanceof Element && originOf(target);
      if (!origin) return;

      const surface = origin.closest(`main, ${DIALOG}`);
      const path = this.use(Router).current?.path;
      const known = path === this.path ? this.places : [];
      const beneath = known.filter((place) => ![null, surface].includes(surfaceOf(place)));
      this.places = [placeOf(origin), ...beneath];
      this.path = path;
      this.followTask.start(origin);
    };

    const options = { capture: true, passive: true };
    // Whoever presses elsewhere or scrolls on looks at something else. A finger that scrolls is taken from the page.
    for (const type of ['pointerdown', 'pointercancel', 'wheel'] as const)
      listen(this, type, moveOn, options);
    listen(this, 'pointerdown', follow, options);

    // A second Enter presses nothing once the control has gone, and is no reason to move on.
    const followKey = (event: KeyboardEvent) => {
      if (MOVES.test(event.key)) moveOn(event);
      else if (PRESSES.has(event.key) || isSaveShortcut(event)) follow(event);
    };
    listen(this, 'keydown', followKey, options);
  }

  private readonly followTask = task(this, { policy: 'restartable' }, function* (origin: HTMLElement) {
    const router = this.use(Router);
    // A select that adds what is chosen is blank before and after. A filter may only have become so.
    const wasBlank = 'blank' in origin.dataset;
    let isSaving = false;

    for (let check = 0, goneChecks = 0; check < MOST_CHECKS; check++) {
      yield* sleep(CHECK_MS);
      // Another page takes the focus itself.
      if (router.current?.path !== this.path) return;

      const place = this.places.find(surfaceOf);
      if (!place || !hasFocus(place)) continue;

      const isGone = !place.origin.isConnected;
      const isAdding = 'adds' in origin.dataset || (wasBlank && 'blank' in origin.dataset);
      const field = (isGone || (isAdding && check < CHECKS_FOR_A_FIELD)) && newFieldNear(place);
      // A list that loads anew may bring fields far down the page, which did not come in the control's place.
      if (field && (!isGone || isInView(field))) return field.focus();

      // A select that is disabled while it saves cannot take the focus back from its list.
      const wasSaving = isSaving;
      isSaving = place.origin.matches('button[role=combobox]:disabled');
      if (wasSaving && !isSaving && !isGone && document.activeElement === document.body)
        return place.origin.focus({ preventScroll: true });

      // What comes in its place may still be on its way. But Enter would press the button that a dialog has turned to.
      if (isGone && (++goneChecks === CHECKS_WHEN_GONE || document.activeElement?.matches(CONTROLS)))
        return focusBesideNext(place);
    }
  });
}

/** The button or field that is used, or for a choice in a list or a menu the control that opened it. */
function originOf(target: Element): HTMLElement | null {
  const opener = target.closest(CHOICES) && [...document.querySelectorAll<HTMLElement>(OPENED)].at(-1);

  return opener || target.closest<HTMLElement>(`:is(main, ${DIALOG}) :is(button, input, textarea)`);
}

/** A control, and what was there when it was used. */
interface Place {
  origin: HTMLElement;
  /** The control and all that is around it, from the inside out, with where each began in the window. */
  around: readonly { element: HTMLElement; top: number }[];
  /** All controls, in the order of the page. */
  controls: readonly HTMLElement[];
}

function placeOf(origin: HTMLElement): Place {
  const around = [];
  for (let element: HTMLElement | null = origin; element; element = element.parentElement)
    around.push({ element, top: element.getBoundingClientRect().top });

  return { origin, around, controls: [...document.querySelectorAll<HTMLElement>(CONTROLS)] };
}

/** The innermost element that is left there, and where what went from it had begun in the window. */
function whatIsLeft({ around }: Place): { element: HTMLElement; goneTop: number } {
  const index = around.findIndex(({ element }) => element.isConnected);

  return { element: around[index]?.element ?? document.body, goneTop: around[index - 1]?.top ?? 0 };
}

/** None once a dialog has closed: its user is back where it was opened. */
function surfaceOf(place: Place): Element | null {
  return whatIsLeft(place).element.closest(`main, ${DIALOG}`);
}

/** Safari gives the focus to what is around a button. A dialog gives it to its first control when the button has gone. */
function hasFocus(place: Place): boolean {
  const focused = document.activeElement ?? document.body;
  const { element } = whatIsLeft(place);

  return focused.contains(element) || focused === element.closest(DIALOG)?.querySelector(CONTROLS);
}

/** Something else on the page may have drawn fields meanwhile, so those beside the control come first. */
function newFieldNear({ around, controls }: Place): HTMLElement | undefined {
  // On a phone a field brings up the keyboard, over what the user is looking at.
  if (matchMedia('(pointer: coarse)').matches) return undefined;

  const known = new Set(controls);
  const fields = around.flatMap(({ element }) => [...element.querySelectorAll<HTMLElement>(FIELDS)]);
  return fields.find((field) => field.isConnected && !known.has(field));
}

function isInView(element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect();

  return top < window.innerHeight && bottom >= 0;
}

/** Not the next control itself: it may undo what was just done, and Enter may be pressed twice. Tab leads on to it. */
function focusBesideNext(place: Place): void {
  const { element, goneTop } = whatIsLeft(place);
  const earlier = new Set(place.controls.slice(0, place.controls.indexOf(place.origin)));
  const left = [...element.querySelectorAll<HTMLElement>(CONTROLS)];
  const last = left.findLastIndex((control) => earlier.has(control));
  const next = left[last + 1] ?? left[last];
  const row = next?.closest('tr') ?? null;
  // What has no box takes no focus. Within its frame, a field would look as if one could type.
  const field = next?.matches(FIELDS) ? next.closest('[data-field]') : null;
  const around = (field ?? next?.parentElement)?.closest<HTMLElement>(':not(.contents)');
  const beside = (element.contains(row) ? row : around) ?? element;

  // What is no control can take the focus once it has this.
  if (beside.tabIndex < 0) beside.tabIndex = -1;
  beside.focus({ preventScroll: true });

  // A long panel may have begun above the view, where what came in its place then is. A row leaves a wide table where it is.
  const shown = row ?? next;
  const viewTop = document.querySelector('#title-bar')?.getBoundingClientRect().bottom ?? 0;
  if (shown && Math.max(goneTop, shown.getBoundingClientRect().top) < viewTop)
    shown.scrollIntoView({ block: 'nearest' });
}
