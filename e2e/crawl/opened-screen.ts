import { accessibilityProblems } from './accessibility-problems';
import { photograph, sidewaysScrolling } from './at-each-width';
import {
  closeRevealed,
  controlsAt,
  markRevealed,
  nameControls,
  ON_THE_SCREEN,
  press,
  revealedAt,
  WITH_THE_FRAME,
} from './controls';
import type { Stop } from './crawl';
import { hostileTextProblems } from './hostile-text-problems';
import { kindOfControl } from './kind-of-control';
import { typesByHostileText } from './make-texts-hostile';
import { MONITOR, PHONE } from './tab';

/** The frame is the same everywhere, so its own menus are opened on one screen. */
const SHOWS_THE_FRAME = 'browse.branches.show.admin-toolkit';

const LEAVES_THE_CLIENT = 'Go back';

/** A menu, the dialog of one of its items, and a select in that dialog. */
const MAX_DEPTH = 3;

/** The controls that are pressed one after the other, by their kinds: "More actions", then "Copy". */
type Path = readonly string[];

interface State {
  /** Some controls choose a section, a day or an order, and note it there. */
  address: string;
  /** Some reports are asked for by a POST, so not each of them has saved something. */
  lastWrite: unknown;
}

/**
 * Presses one control of each kind on a screen, and then those that it reveals. What opens is looked at alone, since
 * other modes look at the screen itself.
 */
export class OpenedScreen {
  /** Each with the path that has led to it. */
  readonly #problems = new Map<string, string>();

  /** Such as the head of a sorted column. The phone need not repeat them. */
  readonly #kindsThatRevealNothing = new Set([LEAVES_THE_CLIENT]);

  readonly #typesByText: ReadonlyMap<string, string>;
  #size = MONITOR;
  /** The state of the screen from which the next press starts. */
  #state: State = { address: '', lastWrite: undefined };

  constructor(private readonly stop: Stop) {
    this.#typesByText = typesByHostileText(stop.demo.db);
  }

  /** Returns what is wrong. */
  async openEverything(): Promise<string[]> {
    for (const size of [MONITOR, PHONE]) {
      this.#size = size;
      await this.#startAnew();
      await this.#openEach([], new Set(this.#kindsThatRevealNothing));
    }

    // The crawl goes on to judge where the client stands.
    if (this.#hasChanged) await this.#startAnew();
    return [...this.#problems.values()];
  }

  /** Opens what the last control of the path has revealed; without a path, all that the screen has. */
  async #openEach(path: Path, triedKinds: Set<string>): Promise<void> {
    const { page } = this.stop.tab;
    const kinds = new Set(await this.#kindsAfter(path));
    const newKinds = [...kinds].filter((kind) => !triedKinds.has(kind));
    for (const kind of newKinds) triedKinds.add(kind);

    for (const kind of newKinds) {
      const next = [...path, kind];
      if (!(await this.#open(next))) continue;

      const stateBefore = this.#state;
      const revealsSomething = await this.#inspect(next);

      if (revealsSomething) {
        this.#state = this.#currentState;
        if (next.length < MAX_DEPTH) await this.#openEach(next, triedKinds);
        this.#state = stateBefore;
      } else {
        this.#kindsThatRevealNothing.add(kind);
      }
      await closeRevealed(page, next.length);
    }
  }

  /** Presses the last control of the path. A start costs as much as several presses, so it goes on where it can. */
  async #open(path: Path): Promise<boolean> {
    if (!this.#hasChanged && (await this.#reach(path))) return true;

    await this.#startAnew();
    return this.#reach(path);
  }

  /** A dialog stays open while its selects are tried, and a menu is opened again for each of its items. */
  async #reach(path: Path): Promise<boolean> {
    if (await this.#press(path)) return true;

    const before = path.slice(0, -1);
    if (before.length === 0 || !(await this.#reach(before))) return false;

    const { tab } = this.stop;
    await tab.watcher.problems();
    await markRevealed(tab.page, before.length);
    this.#state = this.#currentState;
    return this.#press(path);
  }

  async #press(path: Path): Promise<boolean> {
    const before = path.slice(0, -1);
    const index = (await this.#kindsAfter(before)).lastIndexOf(path.at(-1) ?? '');
    if (index >= 0) await press(this.stop.tab.page, index);
    return index >= 0;
  }

  async #kindsAfter(path: Path): Promise<string[]> {
    const names = await nameControls(this.stop.tab.page, this.#controlsAfter(path));
    return names.map((name) => kindOfControl(name, this.#typesByText));
  }

  /** Looks at what the last press has done. Returns whether it has revealed anything on this screen. */
  async #inspect(path: Path): Promise<boolean> {
    const { tab, pictureName } = this.stop;
    const { page } = tab;

    const found = await hostileTextProblems(tab);

    // Another screen has a visit of its own.
    const hasStayed = pathOf(tab.address) === pathOf(this.#state.address);
    if (hasStayed) this.#state = { ...this.#state, address: tab.address };

    const revealsSomething = hasStayed && (await markRevealed(page, path.length));
    if (revealsSomething) {
      found.push(...(await sidewaysScrolling(page)));
      if (this.#size === MONITOR)
        found.push(...(await accessibilityProblems(page, { within: revealedAt(path.length) })));
    }

    if (found.length > 0) await photograph(page, `${pictureName}-${path.join('-')}-${this.#size.width}`);
    for (const problem of found) {
      if (!this.#problems.has(problem)) this.#problems.set(problem, `${path.join(' > ')}: ${problem}`);
    }
    return revealsSomething;
  }

  async #startAnew(): Promise<void> {
    const { tab, restart } = this.stop;

    await restart(this.#size);
    await tab.watcher.problems();

    this.#state = this.#currentState;
  }

  /** A press has led elsewhere, or has saved something. */
  get #hasChanged(): boolean {
    const { address, lastWrite } = this.#currentState;
    return address !== this.#state.address || lastWrite !== this.#state.lastWrite;
  }

  get #currentState(): State {
    const { address, served } = this.stop.tab;
    return { address, lastWrite: served.demo.requests.findLast(({ method }) => method !== 'GET') };
  }

  #controlsAfter(path: Path): string {
    if (path.length > 0) return controlsAt(path.length);
    return this.stop.screen.name === SHOWS_THE_FRAME ? WITH_THE_FRAME : ON_THE_SCREEN;
  }
}

function pathOf(address: string): string {
  return address.replace(/\?.*/, '');
}
