import { EntriesScope } from '@ui/inputs/entries-scope';
import { useCarefulClose } from '@ui/overlays/use-careful-close';
import type { ReactNode } from 'react';

interface Props {
  onClose: () => void;
  children: ReactNode;
}

/** Put this around an editor in the page. Escape then closes it, after a question if that would lose something. */
export function ClosesByEscape({ onClose, children }: Props) {
  const { entries, closeCarefully } = useCarefulClose(onClose);

  return (
    <div
      role="presentation"
      className="min-w-0"
      onKeyDown={(event) => {
        // If the editor has opened a list or a calendar, Escape closes only that.
        const isOwn = event.target instanceof Node && event.currentTarget.contains(event.target);
        if (event.key !== 'Escape' || !isOwn) return;

        event.stopPropagation();
        closeCarefully();
      }}
    >
      <EntriesScope entries={entries}>{children}</EntriesScope>
    </div>
  );
}
