import type { ReactNode } from 'react';
import { type Key, ToggleButton, ToggleButtonGroup } from 'react-aria-components';
import { Icon, type IconSource } from '../icons/icon';
import { Spinner } from '../loading/spinner';
import { cn } from '../theme/cn';
import type { Size } from '../theme/size';

export interface BtnGrpOption<T> {
  value: T;
  label: ReactNode;
  icon?: IconSource;
  isDisabled?: boolean;
}

interface GroupProps<T> {
  'aria-label': string;
  'aria-describedby'?: string;
  options: readonly BtnGrpOption<T>[];
  size?: Size;
  isDisabled?: boolean;
  isPending?: boolean;
  className?: string;
}

type Choice<T> =
  | {
      multipleChoice?: false;
      enableUnselection?: false;
      selected: T | null | undefined;
      onSelect: (value: T) => void;
    }
  | {
      multipleChoice?: false;
      enableUnselection: true;
      selected: T | null | undefined;
      onSelect: (value: T | null) => void;
    }
  /** `selected` may also be one text with commas, as in a query parameter. */
  | {
      multipleChoice: true;
      selected: readonly T[] | string | null | undefined;
      onSelect: (values: T[]) => void;
    };

const SIZES: Record<Size, string> = {
  xs: 'min-h-control-xs px-2 text-xs',
  sm: 'min-h-control-sm px-2.5 text-[0.8125rem]',
  base: 'min-h-control px-3',
  lg: 'min-h-control-lg px-4',
};

function selectedKeysOf<T>(choice: Choice<T>): string[] {
  if (!choice.multipleChoice) return [String(choice.selected)];

  return typeof choice.selected === 'string'
    ? choice.selected.split(',')
    : (choice.selected ?? []).map(String);
}

/** A row of joined buttons for choosing among a few values. */
export function BtnGrp<T extends string | number | boolean | null>(props: GroupProps<T> & Choice<T>) {
  const { options, size = 'base', isDisabled, isPending, className } = props;
  const selectedKeys = selectedKeysOf<T>(props);

  function select(keys: Set<Key>) {
    const values = options.map(({ value }) => value).filter((value) => keys.has(String(value)));
    const [value] = values;

    if (props.multipleChoice) props.onSelect(values);
    else if (props.enableUnselection) props.onSelect(value ?? null);
    else if (value !== undefined && !selectedKeys.includes(String(value))) props.onSelect(value);
  }

  return (
    <ToggleButtonGroup
      aria-label={props['aria-label']}
      aria-describedby={props['aria-describedby']}
      selectionMode={props.multipleChoice ? 'multiple' : 'single'}
      selectedKeys={selectedKeys}
      onSelectionChange={select}
      isDisabled={isDisabled}
      className={cn(
        'inline-flex w-fit max-w-full flex-wrap rounded-control bg-pressed/70',
        // Without a gap, the borders of two chosen neighbours would touch.
        props.multipleChoice && 'gap-0.5',
        className,
      )}
    >
      {options.map(({ value, label, icon, isDisabled: isOptionDisabled }) => (
        <ToggleButton
          key={String(value)}
          id={String(value)}
          isDisabled={isOptionDisabled}
          className={cn(
            'inline-flex grow cursor-pointer items-center justify-center gap-1.5 rounded-control border border-transparent',
            'font-medium whitespace-nowrap text-ink-muted transition-colors hover:text-ink',
            'data-disabled:cursor-not-allowed data-disabled:opacity-50',
            'data-selected:border-line-strong data-selected:bg-surface data-selected:text-ink data-selected:shadow-control',
            'dark:data-selected:bg-line-strong print:not-data-selected:hidden',
            SIZES[size],
          )}
        >
          {({ isSelected }) => (
            <>
              {isPending && isSelected ? (
                <Spinner size="sm" />
              ) : props.multipleChoice && isSelected ? (
                <Icon name="check" size="sm" />
              ) : (
                icon && <Icon name={icon} size="sm" />
              )}
              {label}
            </>
          )}
        </ToggleButton>
      ))}
    </ToggleButtonGroup>
  );
}
