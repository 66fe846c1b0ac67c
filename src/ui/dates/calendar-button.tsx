import { Icon } from '@ui/icons/icon';
import { CONTROL_BUTTON } from '@ui/inputs/control-styles';
import { Popover } from '@ui/overlays/popover';
import { type ReactNode, useState } from 'react';
import { Button, DialogTrigger } from 'react-aria-components';

interface Props {
  isDisabled?: boolean;
  /** Opens the panel as soon as the button appears. */
  isInitiallyOpen?: boolean;
  children: (close: () => void) => ReactNode;
}

/** The button at the end of a date input, and the panel that it opens. */
export function CalendarButton({ isDisabled, isInitiallyOpen = false, children }: Props) {
  const [isOpen, setIsOpen] = useState(isInitiallyOpen);

  return (
    <DialogTrigger isOpen={isOpen} onOpenChange={setIsOpen}>
      <Button aria-label="Open calendar" isDisabled={isDisabled} className={CONTROL_BUTTON}>
        <Icon name="calendar" />
      </Button>
      <Popover aria-label="Calendar" placement="bottom end" className="p-3">
        {children(() => setIsOpen(false))}
      </Popover>
    </DialogTrigger>
  );
}
