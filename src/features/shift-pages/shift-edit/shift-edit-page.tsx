import { useRoute } from '@core/router/use-route';
import type { Shift } from '@features/shifts/frame/shift';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { formatJobName } from '@lib/labels/job-labels';
import { compact } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { OrganizationRoute } from '@session/perspectives/organization-route';
import type { IconSource } from '@ui/icons/icon';
import { LoadingRows } from '@ui/loading/loading-rows';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props {
  title: string;
  icon: IconSource;
  /** If this returns a reason, the page shows it instead of the form. */
  whyNot?: (shift: Shift) => string | false | null | undefined;
  children: (shift: Shift) => ReactNode;
}

/** A page that changes one thing of a shift. */
export const ShiftEditPage = observer(function ShiftEditPage({ title, icon, whyNot, children }: Props) {
  const { modelTask } = useRoute(ShiftRoute);
  const { modelTask: organization } = useRoute(OrganizationRoute);
  const formatWhen = useFormatWhen();
  const shift = modelTask.value;

  const subtitle =
    shift &&
    compact([
      formatWhen(shift.startAt, { timeZone: zoneOf(shift) }),
      shift.jobProductionPlan && formatJobName(shift.jobProductionPlan),
    ]).join(' · ');

  return (
    <PageLayout title={title} subtitle={subtitle} icon={icon} width="narrow">
      <Loaded from={modelTask}>
        {(loaded) => {
          const reason = whyNot?.(loaded);
          // The user may manage a customer of this trucker. That is known only when the trucker is loaded, so the reason waits.
          if (reason && organization.isRunning) return <LoadingRows shape="details" count={5} />;

          return reason ? (
            <EmptyState icon={icon} title="Nothing to change now" description={reason} />
          ) : (
            children(loaded)
          );
        }}
      </Loaded>
    </PageLayout>
  );
});
