import { useService } from '@core/services/use-service';
import { addDays, validDay } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { parseDay } from '@lib/dates/typed-day';
import type { Zone } from '@lib/dates/zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { onEnter } from '@ui/inputs/commit-events';
import { CONTROL_BUTTON, controlBox } from '@ui/inputs/control-styles';
import type { ControlSize } from '@ui/inputs/input-props';
import { TextInput } from '@ui/inputs/text-input';
import { useMedia } from '@ui/layout/use-media';
import { Popover } from '@ui/overlays/popover';
import { cn } from '@ui/theme/cn';
import { useState } from 'react';
import { Button, DialogTrigger } from 'react-aria-components';
import { DayCalendar } from './day-calendar';
import { useToday } from './use-today';

interface Props {
  /** A day as "YYYY-MM-DD". For any other value, today shows. */
  value: string | null | undefined;
  onChange: (day: string) => void;
  /** The time zone that decides which day is today. By default, that of the open pages. */
  timeZoneId?: Zone;
  size?: ControlSize;
  className?: string;
}

/** Chooses the day of a board or a list. Buttons go one day back or on, and any day can be typed or picked. */
export function DateStepper({ value, onChange, timeZoneId, size, className }: Props) {
  const nav = useService(NavHierarchy);
  const today = useToday(timeZoneId ?? nav.timeZoneId);
  const day = validDay(value) ?? today;
  const isShort = useMedia().isXs && day.slice(0, 4) === today.slice(0, 4);

  // The typed text while the calendar is open. Otherwise null.
  const [dateDraft, setDateDraft] = useState<string | null>(null);

  function setDate(newDay: string | undefined) {
    if (!newDay) return;

    setDateDraft(null);
    if (newDay !== value) onChange(newDay);
  }

  const stepButton = (days: 1 | -1) => (
    <Button
      aria-label={days > 0 ? 'Next day' : 'Previous day'}
      className={cn(CONTROL_BUTTON, 'hover:bg-hover touch:w-11 print:hidden')}
      onPress={() => setDate(addDays(day, days))}
    >
      <Icon name={days > 0 ? 'chevron-right' : 'chevron-left'} />
    </Button>
  );

  return (
    <div
      className={controlBox(size, cn('w-fit focus-within:border-line-strong focus-within:ring-0', className))}
    >
      {stepButton(-1)}
      <DialogTrigger isOpen={dateDraft !== null} onOpenChange={(isOpen) => setDateDraft(isOpen ? day : null)}>
        <Button className="flex-1 cursor-pointer self-stretch border-x px-3 text-sm font-medium whitespace-nowrap focus-inset hover:bg-hover sm:min-w-40">
          {formatDay(day, isShort ? 'ddd, MMM D' : 'ddd, MMM D, YYYY')}
        </Button>
        <Popover aria-label="Calendar" className="p-3">
          <div className="mb-2 flex w-0 min-w-full gap-2">
            <TextInput
              label="Date"
              isLabelHidden
              placeholder="Choose a day"
              className="flex-1"
              value={dateDraft}
              onChange={setDateDraft}
              input={{
                onKeyDown: onEnter((event) => {
                  event.preventDefault();
                  setDate(parseDay(dateDraft ?? '', today));
                }),
              }}
            />
            <Btn onClick={() => setDate(today)}>Today</Btn>
          </div>
          <DayCalendar label="Date" takesFocus value={day} onChange={setDate} />
        </Popover>
      </DialogTrigger>
      {stepButton(1)}
    </div>
  );
}
