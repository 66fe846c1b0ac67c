import { prefersReducedMotion } from '@platform/page/scroll-body-to';
import { both, playSwap, type Swap } from '@ui/motion/swap-animations';
import { Component, createRef, type ReactNode } from 'react';

interface ValueRule {
  /** The animations for a change to a truthy value, and to a falsy one. */
  on?: Swap;
  off?: Swap;
  scrollsToTop?: boolean;
}

const RISE: Swap = { old: ['fadeToTop', 0], new: ['fadeToTop', 300] };

const RULES = {
  'back-link': { on: both('fadeToLeft', 300), off: both('fadeToLeft', 300) },
  'title-bar-title': { on: both('fade', 300), off: both('fade', 200) },
  'fade-to-right': { on: both('fadeToLeft', 300), off: both('fadeToRight', 300) },
  'fade-to-down': { on: both('fadeToDown', 300), off: both('fadeToTop', 300) },
  'fade-to-top': { on: RISE, off: both('fadeToDown', 300) },
  'input-address': { on: RISE, off: both('fadeToDown', 300), scrollsToTop: true },
  'loading-bar-animation': { off: both('fade', 200) },
  'collapsible-block': {
    on: both('fadeToDown', 150),
    off: { old: ['fadeOutTop', 100], new: ['fadeOutTop', 150] },
  },
} satisfies Record<string, ValueRule>;

interface AnimatedValueProps {
  rule: keyof typeof RULES;
  /** When this value changes, the old children give way to the new ones in an animation. */
  value: unknown;
  children: ReactNode;
}

/** A class, because only a class can see the old content just before React replaces it. */
export class AnimatedValue extends Component<AnimatedValueProps> {
  readonly #content = createRef<HTMLDivElement>();
  #stop = () => {};

  override getSnapshotBeforeUpdate({ value }: AnimatedValueProps): Node | null {
    const content = this.#content.current;
    const isAnimated =
      !Object.is(value, this.props.value) && content && 'animate' in content && !prefersReducedMotion();

    return isAnimated ? content.cloneNode(true) : null;
  }

  override componentDidUpdate(_props: AnimatedValueProps, _state: unknown, old: Node | null): void {
    const content = this.#content.current;
    if (!content || !(old instanceof HTMLElement)) return;
    this.#stop();

    const rule: ValueRule = RULES[this.props.rule];
    const swap = this.props.value ? rule.on : rule.off;
    if (!swap) return;
    if (rule.scrollsToTop && this.props.value) window.scrollTo({ top: 0, behavior: 'smooth' });

    // A copied radio button would take the check mark from the original, so the copy has no names.
    for (const named of old.querySelectorAll('[name]')) named.removeAttribute('name');
    old.inert = true;
    old.className = 'absolute inset-x-0 top-0';
    content.after(old);

    const entry = playSwap(content, swap, 'new');
    playSwap(old, swap, 'old').onfinish = () => old.remove();
    this.#stop = () => {
      entry.finish();
      old.remove();
    };
  }

  override render(): ReactNode {
    return (
      <div className="relative">
        <div ref={this.#content}>{this.props.children}</div>
      </div>
    );
  }
}
