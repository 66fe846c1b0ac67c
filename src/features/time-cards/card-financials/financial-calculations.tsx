import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import type { Maybe } from '@lib/values/presence';
import type { TimeCard } from '@records/time-cards/time-card';
import { SessionUser } from '@session/user/session-user';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CardFinancialRights } from './card-financial-rights';
import type { FinancialPerspective } from './quantity-lines';
import { QuantityTable } from './quantity-table';

interface Props {
  /** Include their quantity lines, with each unit's service type and unit of measure. */
  timeCards: readonly TimeCard[];
  routePerspective: Maybe<FinancialPerspective | 'broker'>;
  hideShortfallLineItem?: boolean;
  /** With false, only the totals of each side show. */
  shouldProcessLineItems?: boolean;
  /** Whether to list the lines that have neither a quantity nor an amount, too. */
  shouldProcessEmptyStuomqs?: boolean;
  /** Change this to check again which sides the user may see, for example after a change of memberships. */
  shouldTrigger?: boolean;
}

/** Shows the lines of each card, on the sides that the user may see. A user who may see neither side gets only the quantities. */
export const FinancialCalculations = observer(function FinancialCalculations({ timeCards, ...props }: Props) {
  return timeCards.map((timeCard) => <CardFinancials key={timeCard.id} timeCard={timeCard} {...props} />);
});

const CardFinancials = observer(function CardFinancials({
  routePerspective,
  shouldTrigger,
  ...table
}: Omit<Props, 'timeCards'> & { timeCard: TimeCard }) {
  const rights = useService(CardFinancialRights);
  const user = useService(SessionUser);
  const standing = [
    user.isAdmin,
    user.membershipForBranch,
    user.membershipForCustomer,
    user.membershipForTrucker,
    user.isManagerOfTruckerCustomerTrucker,
  ];
  const visible = useComputedTask([table.timeCard.id, routePerspective, shouldTrigger, ...standing], () =>
    rights.visiblePerspectives(table.timeCard, routePerspective),
  );

  return (
    <Loaded from={visible}>
      {(sides) =>
        sides.length === 0 ? (
          <QuantityTable
            {...table}
            perspective={routePerspective === 'customer' ? 'customer' : 'trucker'}
            hidesAmounts
          />
        ) : (
          sides.map((side) => (
            <QuantityTable
              key={side}
              {...table}
              perspective={side}
              showsMargin={sides.length === 2 && side === 'customer'}
            />
          ))
        )
      }
    </Loaded>
  );
});
