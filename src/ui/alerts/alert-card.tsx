import { useViewState } from '@core/views/use-view-state';
import { commaListIncludes } from '@lib/lists/membership';
import { observer } from 'mobx-react-lite';
import { type ReactNode, use } from 'react';
import { Button } from 'react-aria-components';
import { Badge } from '../badges/badge';
import { Btn } from '../buttons/btn';
import { Icon } from '../icons/icon';
import { Heading } from '../layout/heading';
import { cn } from '../theme/cn';
import { AlertCardState } from './alert-card-state';
import { AlertCardsContext } from './alert-cards';

interface AlertCardProps {
  /** The card's key in the stack's `namesHash`. */
  name: string;
  count?: number;
  /** How many records there would be without the card's settings. If that is more than `count`, the card shows both numbers. */
  unfilteredCount?: number;
  /** Whether the card can open. By default, it can if `count` is above 0. */
  hasItems?: boolean;
  isLoading?: boolean;
  /** Whether the card is closed at first, which it is by default. */
  isCollapsed?: boolean;
  /** If false, a press on the title neither opens nor closes the card. */
  isCollapsable?: boolean;
  /** Opens the card as soon as it has records, even if the stack's `openAlerts` does not name it. */
  willOpenOnLoad?: boolean;
  /** Settings that open with the cog. */
  settings?: ReactNode;
  children: ReactNode;
}

export const AlertCard = observer(function AlertCard(props: AlertCardProps) {
  const {
    name,
    count = 0,
    unfilteredCount = 0,
    hasItems = count > 0,
    isLoading = false,
    settings,
    children,
  } = props;
  const stack = use(AlertCardsContext);
  const { shortName = name, fullName = name } = stack.namesHash[name] ?? {};

  const card = useViewState(AlertCardState, {
    hasItems,
    isLoading,
    isCollapsed: props.isCollapsed ?? true,
    isCollapsable: props.isCollapsable ?? true,
    willOpenOnLoad: props.willOpenOnLoad || commaListIncludes(stack.openAlerts, shortName),
    onRefresh: () => stack.onRefresh?.(shortName),
    onCollapseChange: (isOpen: boolean) => stack.onCollapseChange?.(shortName, isOpen),
  });

  const isShowingItems = card.isOpen && hasItems;

  return (
    <div className="divide-y">
      <div
        className={cn(
          'relative flex min-h-12 items-center gap-1 pr-2 pl-gutter hover:bg-hover',
          isShowingItems && 'bg-sunken/60',
        )}
      >
        <Heading className="min-w-0 grow">
          <Button
            aria-expanded={isShowingItems}
            onPress={card.onTitleClick}
            className="flex w-full cover-parent cursor-pointer items-center gap-2 py-2 text-left font-medium"
          >
            <Icon
              name="chevron-right"
              className={cn('text-ink-subtle transition-transform', isShowingItems && 'rotate-90')}
            />
            <span className={cn(!hasItems && 'text-ink-muted')}>{fullName}</span>
            {(count > 0 || !isLoading) && (
              <Badge tone={hasItems ? 'orange' : 'grey'}>
                {count < unfilteredCount ? `${count} of ${unfilteredCount}` : count}
              </Badge>
            )}
          </Button>
        </Heading>

        {settings && (
          <Btn
            variant="ghost"
            size="sm"
            icon="cog"
            aria-label={`Settings of ${fullName}`}
            aria-expanded={card.showSettings}
            onClick={card.onClickSettingsToggle}
          />
        )}
        {stack.onRefresh && (
          <Btn
            variant="ghost"
            size="sm"
            icon="refresh"
            aria-label={`Refresh ${fullName}`}
            isPending={isLoading}
            onClick={card.forceRefresh}
          />
        )}
      </div>

      {card.showSettings && <div className="p-gutter">{settings}</div>}
      {isShowingItems && children}
    </div>
  );
});
