import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';
import type { ComponentProps } from 'react';
import type { Option } from './option';
import type { CreateRow } from './option-rows';

interface Props extends ComponentProps<'div'> {
  row: Option<unknown> | CreateRow;
  isActive: boolean;
  isSelected: boolean;
  isMultiple: boolean;
}

export function OptionRow({ row, isActive, isSelected, isMultiple, ...attributes }: Props) {
  const option = 'create' in row ? null : row;
  const label = 'create' in row ? `Create “${row.create}”` : row.label;

  return (
    <div
      {...attributes}
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a native option holds only text
      role="option"
      title={[option?.group, label].filter(Boolean).join(': ')}
      translate={option?.isName ? 'no' : undefined}
      aria-selected={isSelected}
      aria-disabled={option?.isDisabled}
      className={cn(
        'absolute inset-x-1 flex cursor-pointer items-center gap-2 rounded-control px-2 text-ink select-none',
        isActive && 'bg-hover',
        option?.isDisabled && 'cursor-not-allowed opacity-50',
      )}
    >
      {!option && <Icon name="plus" className="text-ink-subtle" />}
      {option && isMultiple && (
        <span
          className={cn(
            'flex size-4 shrink-0 items-center justify-center rounded-sm border',
            isSelected ? 'border-accent bg-accent text-on-accent' : 'border-ink-subtle',
          )}
        >
          {isSelected && <Icon name="check" size="xs" />}
        </span>
      )}
      {option?.leading}
      <span className="min-w-0 flex-1">
        <span className="block truncate">{label}</span>
        {option?.description && (
          <span className="block truncate text-xs text-ink-subtle">{option.description}</span>
        )}
      </span>
      {isSelected && !isMultiple && <Icon name="check" className="text-accent-ink" />}
    </div>
  );
}
