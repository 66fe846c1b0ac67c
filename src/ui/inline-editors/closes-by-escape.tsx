import { EntriesScope } from '@ui/inputs/entries-scope';
import { useCarefulClose } from '@ui/overlays/use-careful-close';
import type { ReactNode } from 'react';

interface Props {
  onClose: () => void;
  children: ReactNode;
}

/** Around an editor within the page: Escape closes it, and asks first if that would drop something. */
export function ClosesByEscape({ onClose, children }: Props) {
  const { entries, closeCarefully } = useCarefulClose(onClose);

  return (
    <div
      role="presentation"
      className="min-w-0"
      onKeyDown={(event) => {
        // Escape in a list or calendar that the editor opened closes only that.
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
