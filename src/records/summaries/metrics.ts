import type { NumberFormat } from '@lib/numbers/format-number';

export interface Metric {
  label: string;
  /** A sentence that explains the metric in reports. */
  description: string;
  format: NumberFormat;
  better?: 'higherIsBetter' | 'lowerIsBetter';
  /** Comparisons of two periods multiply the value by this, and then round it. For shares, this is 100. */
  multiplier: number;
}

const amount = (label: string, description: string, format: NumberFormat = { precision: 0 }): Metric => ({
  label,
  description,
  format,
  multiplier: 1,
});

const share = (label: string, description: string): Metric => ({
  label,
  description,
  format: { format: '0%' },
  better: 'higherIsBetter',
  multiplier: 100,
});

const wait = (label: string, description: string): Metric => ({
  ...amount(label, description, { precision: 1 }),
  better: 'lowerIsBetter',
});

const DOLLARS: NumberFormat = { type: 'currency|0' };

/** The columns of a shift summary. All reports use the same names and formats. */
// oxfmt-ignore
export const metrics = {
  shift_count: amount('Shifts', 'Shifts that a trucker accepted and nobody cancelled.'),
  driver_days: amount('Driver Days', 'A driver counts once for each day worked, however many shifts it held.'),
  hours_sum: amount('Hours', 'The hours of the shifts.'),
  hours_per_driver_day: amount('Hours per Driver Day', 'The hours divided by the driver days.', { precision: 1 }),
  tons_sum: amount('Tons', 'The tons on the shifts’ tickets.'),
  revenue_sum: amount('Revenue', 'What the customers are charged.', DOLLARS),
  cost_sum: amount('Cost', 'What the truckers are paid.', DOLLARS),

  check_in_pct: share('Checked In', 'Shifts for which the driver checked in.'),
  on_time_check_in_pct: share('On Time', 'Shifts for which the driver checked in by the start.'),
  gps_tracked_hours_pct: share('Tracked', 'Hours during which the truck reported its position.'),

  time_card_creation_pct: share('Cards Created', 'Shifts that have the time card that they expect.'),
  time_card_submission_pct: share('Cards Submitted', 'Shifts whose time card was submitted.'),
  time_card_overall_approval_pct: share('Cards Approved', 'Shifts whose time card was approved.'),
  time_card_audit_pct: share('Cards Audited', 'Shifts whose approved time card was audited.'),
  time_card_pre_approval_pct: share('Pre-Approved', 'Shifts whose time card was approved in advance.'),
  approved_via_pre_approval_pct: share('Approved via Pre-Approval', 'Shifts whose time card was approved by its pre-approval.'),
  time_card_submission_latency_median: wait('Hours to Submit', 'The median wait from the end of the work to the submission.'),
  time_card_approval_latency_median: wait('Hours to Approve', 'The median wait from the submission to the approval.'),
  time_card_pre_approval_latency_median: wait('Hours to Pre-Approve', 'The median wait from the start of the shift to its pre-approval.'),
} satisfies Record<string, Metric>;

export type MetricKey = keyof typeof metrics;
