import type { ReactNode } from 'react';
import { Button } from 'react-aria-components';
import { Icon } from '../icons/icon';
import { PopoverPanel } from './popover-panel';

/**
 * An explanation beside a label. It opens on a press, so it works where nothing hovers.
 * @public
 */
export function InfoTip({ about, children }: { about: string; children: ReactNode }) {
  return (
    <PopoverPanel
      aria-label={about}
      className="max-w-72 text-ink-muted"
      trigger={
        <Button
          aria-label={`About ${about}`}
          className="relative inline-flex cursor-help rounded-full align-middle text-ink-subtle after:absolute after:-inset-1.5 hover:text-ink touch:after:-inset-4 print:hidden"
        >
          <Icon name="circle-info" size="sm" />
        </Button>
      }
    >
      {children}
    </PopoverPanel>
  );
}
