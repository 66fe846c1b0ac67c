import { type MetricKey, metrics } from '@records/summaries/metrics';
import { Card, CardBody } from '@ui/cards/card';
import { Description, DescriptionList } from '@ui/text/description-list';

export const TIME_CARD_METRICS = [
  'shift_count',
  'time_card_creation_pct',
  'time_card_submission_pct',
  'time_card_overall_approval_pct',
  'time_card_audit_pct',
  'time_card_pre_approval_pct',
  'time_card_submission_latency_median',
  'time_card_approval_latency_median',
  'time_card_pre_approval_latency_median',
  'approved_via_pre_approval_pct',
] as const satisfies readonly MetricKey[];

/** The columns for which a phone has room. */
export const TIME_CARD_METRICS_ON_PHONES: readonly MetricKey[] = [
  'time_card_submission_pct',
  'time_card_overall_approval_pct',
];

/** Explains the columns of the time card reports. */
export function MetricDefinitions() {
  return (
    <Card title="What the Columns Mean">
      <CardBody>
        <DescriptionList>
          {TIME_CARD_METRICS.map((metric) => (
            <Description key={metric} label={metrics[metric].label}>
              {metrics[metric].description}
            </Description>
          ))}
        </DescriptionList>
      </CardBody>
    </Card>
  );
}
