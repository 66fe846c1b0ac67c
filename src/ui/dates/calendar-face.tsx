import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';
import {
  Button,
  CalendarCell,
  type CalendarCellRenderProps,
  CalendarGrid,
  CalendarGridBody,
  CalendarGridHeader,
  CalendarHeaderCell,
  Heading,
} from 'react-aria-components';

const MONTH_BUTTON =
  'flex size-8 cursor-pointer items-center justify-center rounded-control text-ink-muted hover:bg-hover data-disabled:cursor-not-allowed data-disabled:opacity-40 touch:size-11';

function dayClasses(day: CalendarCellRenderProps, isRange: boolean): string {
  const isEnd = day.isSelected && (!isRange || day.isSelectionStart || day.isSelectionEnd);

  return cn(
    'relative my-px flex size-9 cursor-pointer items-center justify-center rounded-control focus-inset touch:size-11',
    day.isHovered && 'bg-hover',
    day.isToday &&
      'font-semibold text-accent-ink after:absolute after:bottom-1 after:size-1 after:rounded-full after:bg-current',
    day.isSelected && 'rounded-none bg-accent/12 dark:bg-accent/30',
    isEnd && 'rounded-control bg-accent font-medium text-on-accent outline-offset-1 dark:bg-accent',
    day.isDisabled && 'cursor-not-allowed opacity-35',
    day.isOutsideMonth && 'invisible',
  );
}

/** The month with its heading, inside a single-day or a range calendar. */
export function CalendarFace({ isRange = false }: { isRange?: boolean }) {
  return (
    <>
      <div className="mb-1 flex items-center">
        <Heading className="flex-1 pl-2 font-semibold" />
        <Button slot="previous" className={MONTH_BUTTON}>
          <Icon name="chevron-left" />
        </Button>
        <Button slot="next" className={MONTH_BUTTON}>
          <Icon name="chevron-right" />
        </Button>
      </div>

      <CalendarGrid className="[&_td]:p-0">
        <CalendarGridHeader>
          {(weekday) => (
            <CalendarHeaderCell className="h-7 text-xs font-medium text-ink-subtle">
              {weekday}
            </CalendarHeaderCell>
          )}
        </CalendarGridHeader>
        <CalendarGridBody>
          {(date) => <CalendarCell date={date} className={(day) => dayClasses(day, isRange)} />}
        </CalendarGridBody>
      </CalendarGrid>
    </>
  );
}
