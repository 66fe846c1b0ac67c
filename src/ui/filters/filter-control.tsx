import { formatKey } from '@lib/labels/key-labels';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { FilterContext } from './filter';
import type { FilteredScreen } from './filtered-screen';
import { SelectedFilterValue } from './selected-filter-value';

interface Props {
  screen: FilteredScreen;
  name: string;
  place: FilterContext['place'];
  /** Called with the filter's name when the user has changed or removed it. */
  onChangeParam?: (name: string) => void;
  className?: string;
}

/** Shows one filter of a screen. A filter without a control shows as a chip if it is set. */
export const FilterControl = observer(function FilterControl(props: Props) {
  const { screen, name, place, onChangeParam, className } = props;
  const {
    label = formatKey(name),
    isClearable = true,
    isSearch,
    isLeading,
    isWhole,
    isAlwaysOnPaper,
    input,
    title,
  } = screen.filters[name] ?? {};
  const value = screen.filterValue(name);

  if (!input) {
    if (!screen.isChanged(name)) return null;

    return (
      <div className={cn('max-w-full self-end', className)}>
        <SelectedFilterValue
          label={
            <>
              {label}: {title?.(value) ?? value}
            </>
          }
          onClick={() => {
            screen.resetFilter(name);
            onChangeParam?.(name);
          }}
        />
      </div>
    );
  }

  const control = input(
    {
      label,
      value,
      isClearable,
      isLabelHidden: place === 'bar',
      size: 'base',
      blankLabel: 'All',
      onChange(changed) {
        screen.changeParam(name, changed);
        onChangeParam?.(name);
      },
    },
    { screen, place },
  );

  if (!control || place === 'form') return control;
  // On paper, a filter shows only if it restricts the list. A period that cannot be cleared always does.
  const isOnPaper = isAlwaysOnPaper || !isClearable || screen.isRestricting(name);
  if (isSearch ?? isLeading)
    return (
      <div
        className={cn(
          // Shrinks, so that the bar needs no second line.
          'min-w-40 flex-1 sm:max-w-72 sm:basis-56',
          isWhole && 'max-sm:basis-full',
          !isOnPaper && 'print:hidden',
        )}
      >
        {control}
      </div>
    );

  return (
    <div
      className={cn(
        'flex items-center rounded-control inset-ring max-sm:order-1 max-sm:w-full',
        screen.isChanged(name)
          ? 'bg-accent-soft text-accent-ink inset-ring-accent/25'
          : 'bg-sunken text-ink-muted inset-ring-line-strong',
        !isOnPaper && 'print:hidden',
        className,
      )}
    >
      <span
        aria-hidden
        className={cn('shrink-0 truncate px-2.5 text-[0.8125rem] font-medium', !isWhole && 'max-sm:w-32')}
      >
        {label}
      </span>
      <div
        className={cn(
          'min-w-0 flex-1 sm:min-w-24 sm:has-[input]:w-40',
          isWhole ? 'sm:max-w-80' : 'sm:max-w-64',
        )}
      >
        {control}
      </div>
    </div>
  );
});
