import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { Native } from '@platform/shell/native';
import type { SummaryRow } from '@records/summaries/summary-table';
import { CUSTOMER } from '@session/navigation/perspectives';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props {
  row: SummaryRow | undefined;
  label?: string;
  className?: string;
  children: ReactNode;
}

/**
 * Opens the monitoring of a plan. A browser opens it in a new tab, so that the report stays. The phone app opens it in place of
 * the report.
 */
export const PlanLink = observer(function PlanLink({ row, label, className, children }: Props) {
  const { isNativeApp } = useService(Native);

  return (
    <Link
      to={`${CUSTOMER}.monitor.job-production-plan-monitoring`}
      params={{
        branch_id: String(row?.broker ?? ''),
        customer_id: String(row?.customer ?? ''),
      }}
      query={{ planId: String(row?.plan ?? ''), hideSelector: true }}
      target={isNativeApp ? undefined : '_blank'}
      rel="noopener"
      aria-label={label}
      className={cn(className)}
    >
      {children}
    </Link>
  );
});
