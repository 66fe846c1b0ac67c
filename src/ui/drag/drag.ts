import { derived } from '@core/reactive/derived';
import { tracked } from '@core/reactive/tracked';
import { runInAction } from 'mobx';
import { dragAutoScroll } from './drag-auto-scroll';
import type { Drop, Offer } from './drop';
import { followPointer, type Point } from './follow-pointer';
import { nextTarget, type TargetStep } from './next-target';

const SCROLL_EDGE_PERCENTAGE = 10;
const FASTEST_SCROLL = 30;

export interface Source<Cargo> {
  id: string;
  cargo: () => Cargo;
}

interface Target<Cargo> {
  id: string;
  offer: Offer<Cargo>;
}

/** The item that is being dragged on one board, and its place. `Draggable`, `DropTarget` and `DragLayer` show it. */
export class Drag<Cargo> {
  @tracked accessor cargo: Cargo | null = null;
  /** The position of the mouse or the finger. Null during a drag by keys. */
  @tracked accessor point: Point | null = null;

  @tracked private accessor lastPickUp: { id: string; isByKeys: boolean } | null = null;
  @tracked private accessor targetElement: Element | null = null;
  @tracked private accessor shortcutKey: string | undefined = undefined;

  private readonly targets = new Map<Element, Target<Cargo>>();
  private stopFollowing?: () => void;

  /** `nameOf` returns the label of the dragged item, such as "Elm Court" or "3 plans". */
  constructor(readonly nameOf: (cargo: Cargo) => string) {}

  get isByKeys(): boolean {
    return this.cargo !== null && !!this.lastPickUp?.isByKeys;
  }

  /** The drops that are possible at the target under the cargo. */
  get drops(): readonly Drop[] {
    return this.targetElement ? this.dropsAt(this.targetElement) : [];
  }

  /** The drop that happens if the user lets go now. */
  get chosenDrop(): Drop | undefined {
    return this.drops.find(({ shortcut }) => shortcut?.key === this.shortcutKey);
  }

  isCarrying(id: string): boolean {
    return derived(() => this.cargo !== null && this.lastPickUp?.id === id);
  }

  /**
   * Whether this item was the last one to be picked up, also after the drop. A board that draws only what is near the view must
   * keep drawing it.
   */
  wasLastPickedUp(id: string): boolean {
    return derived(() => this.lastPickUp?.id === id);
  }

  /** Whether the item should take the focus. After a move by keys, it is drawn again in its new place, and has lost the focus. */
  owesFocusTo(id: string): boolean {
    return this.lastPickUp?.id === id && this.lastPickUp.isByKeys;
  }

  isOver(targetId: string): boolean {
    return derived(() => !!this.targetElement && this.targets.get(this.targetElement)?.id === targetId);
  }

  /** Returns a function that takes the target away again. */
  addTarget(element: Element, target: Target<Cargo>): () => void {
    this.targets.set(element, target);

    return () => this.targets.delete(element);
  }

  /** Follows a press, which may become a drag, or stay a click, a tap or a scroll. */
  press(source: Source<Cargo>, event: PointerEvent): void {
    let framesScrolled = 0;

    this.cancel();
    this.stopFollowing = followPointer(event, {
      onStart: () => this.pickUp(source, { isByKeys: false }),
      onMove: (point) => this.pointAt(point),
      onFrame: (point) => {
        // Do not scroll while the user points at a shortcut. Its icon may lie at the edge, and must not move away.
        if (this.shortcutKey) return;

        // The longer the user stays at an edge, the faster it scrolls.
        const scrollSpeed = Math.min(Math.ceil(++framesScrolled / 3), FASTEST_SCROLL);
        const options = { thresholdPercentage: SCROLL_EDGE_PERCENTAGE, scrollSpeed };

        if (!dragAutoScroll({ ...point, target: elementAt(point) }, options)) framesScrolled = 0;
        this.pointAt(point);
      },
      onRelease: () => this.drop(),
      onCancel: this.cancel,
    });
  }

  /** Picks the item up with the keyboard. The first target is the one around its handle, if there is one. */
  pickUpByKeys(source: Source<Cargo>, handle: Element): void {
    this.cancel();
    this.pickUp(source, { isByKeys: true });
    this.targetElement = this.targetsAround(handle).at(-1) ?? null;
  }

  step(step: TargetStep, handle: Element): void {
    const takers = [...this.targets.keys()].filter((element) => this.dropsAt(element).length > 0);

    this.targetElement = nextTarget(takers, this.targetElement ?? handle, step) ?? this.targetElement;
  }

  drop(drop = this.chosenDrop): void {
    this.cancel();
    drop?.perform?.();
  }

  readonly cancel = (): void => {
    this.stopFollowing?.();
    this.stopFollowing = undefined;

    runInAction(() => {
      this.cargo = this.point = this.targetElement = null;
      this.shortcutKey = undefined;
    });
  };

  private pickUp({ id, cargo }: Source<Cargo>, { isByKeys }: { isByKeys: boolean }): void {
    runInAction(() => {
      this.lastPickUp = { id, isByKeys };
      this.cargo = cargo();
    });
  }

  private pointAt(point: Point): void {
    const element = elementAt(point);

    runInAction(() => {
      this.point = point;
      this.targetElement = this.targetsAround(element)[0] ?? null;
      this.shortcutKey = element?.closest<HTMLElement>('[data-drop-key]')?.dataset.dropKey;
    });
  }

  /** The targets that offer something, the innermost first. */
  private targetsAround(element: Element | null): Element[] {
    if (!element) return [];

    const outer = this.targetsAround(element.parentElement);
    return this.dropsAt(element).length > 0 ? [element, ...outer] : outer;
  }

  private dropsAt(element: Element): readonly Drop[] {
    return this.cargo === null ? [] : (this.targets.get(element)?.offer(this.cargo) ?? []);
  }
}

function elementAt({ clientX, clientY }: Point): Element | null {
  return document.elementFromPoint(clientX, clientY);
}
