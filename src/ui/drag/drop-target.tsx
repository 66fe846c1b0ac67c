import { derived } from '@core/reactive/derived';
import { observer } from 'mobx-react-lite';
import { type HTMLAttributes, useEffect, useId, useRef } from 'react';
import { Icon } from '../icons/icon';
import { cn } from '../theme/cn';
import type { Drag } from './drag';
import type { Offer } from './drop';

const COVER = 'pointer-events-none absolute inset-0 z-10 rounded-[inherit]';

interface MarkProps<Cargo> {
  drag: Drag<Cargo>;
  offer: Offer<Cargo>;
  /** Outlines the target as soon as the user picks up an item that it accepts. Use it if only some targets accept the item. */
  showsWhenReady?: boolean;
}

interface DropTargetProps<Cargo> extends MarkProps<Cargo>, HTMLAttributes<HTMLElement> {
  as?: 'div' | 'li' | 'section' | 'fieldset' | 'td';
}

/** A place where items can be dropped. During a drag, only the mark over it is drawn again, and not its children. */
export function DropTarget<Cargo>(props: DropTargetProps<Cargo>) {
  const { drag, offer, showsWhenReady, as: Tag = 'div', className, children, ...attributes } = props;
  const id = useId();

  return (
    <Tag
      {...attributes}
      ref={(element: Element | null) => (element ? drag.addTarget(element, { id, offer }) : undefined)}
      className={cn('relative', className)}
    >
      {children}
      <Mark {...{ id, drag, offer, showsWhenReady }} />
    </Tag>
  );
}

const Mark = observer(function Mark<Cargo>(props: MarkProps<Cargo> & { id: string }) {
  const { id, drag, offer, showsWhenReady } = props;
  if (drag.isOver(id)) return <HeldOver drag={drag} />;

  const isReady = () => drag.cargo !== null && offer(drag.cargo).some(({ perform }) => perform);

  return (
    showsWhenReady && derived(isReady) && <div className={cn(COVER, 'border border-dashed border-accent')} />
  );
});

const HeldOver = observer(function HeldOver<Cargo>({ drag }: { drag: Drag<Cargo> }) {
  const { drops, chosenDrop, isByKeys } = drag;
  const top = useRef<HTMLDivElement>(null);
  const isTaken = !!chosenDrop?.perform && !chosenDrop.shortcut;

  useEffect(() => {
    if (isByKeys) top.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }, [isByKeys]);

  return (
    <div
      aria-hidden
      data-tone={isTaken && chosenDrop.isDraft ? 'yellow' : 'accent'}
      className={cn(
        COVER,
        'border-2',
        isTaken ? 'border-tone bg-tone/8' : 'border-line-strong',
        isTaken && chosenDrop.isDraft && 'border-dashed',
      )}
    >
      <div ref={top} className="sticky top-title-bar flex scroll-my-32 justify-end gap-0.5 p-1">
        {drops.map(
          ({ shortcut }) =>
            shortcut &&
            !isByKeys && (
              <div
                key={shortcut.key}
                data-drop-key={shortcut.key}
                className={cn(
                  'pointer-events-auto flex size-control-sm items-center justify-center rounded-control border border-dashed border-accent',
                  shortcut.key === chosenDrop?.shortcut?.key
                    ? 'bg-accent text-on-accent'
                    : 'bg-surface text-accent-ink',
                )}
              >
                <Icon name={shortcut.icon} size="sm" />
              </div>
            ),
        )}
      </div>
    </div>
  );
});
