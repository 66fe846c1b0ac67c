/**
 * A route's part of the address is its own name, and a `show` takes the id named after its parent
 * (`job-sites.show` is `:job_site_id`). These are the exceptions, by the end of the route's name.
 */
export const ROUTE_PATHS = {
  'not-found': '*path',
  to: 'to/*slug',
  'login.contact-method': ':contact_method',

  'broadcast-messages.show': ':job_production_plan_broadcast_message_id',
  'customers.show.truckers.show': ':customer_trucker_id',
  'driver-day-time-card-constraints.show': ':shift_set_time_card_constraint_id',
  'driver-days.show': ':trucker_shift_set_id',
  'eticketing.show': ':job_production_plan_id',
  'invoices.customers.show': ':invoice_id',
  'invoices.generation.show': ':invoice_generation_id',
  'invoices.truckers.show': ':invoice_id',
  'laborer-crafts.show': ':craft_id',
  'laborers.show': ':user_id',
  'material-transactions.show.image': 'image/:file_attachment_id',
  'notification-feeds.show': ':notification_id',
  'safety-meeting.show': ':meeting_id',
  'service-type-unit-of-measure-cohorts.show': ':cohort_id',
  'trucker-certification-classifications.show': ':classification_id',
  'vantrel.show': ':objective_id',

  'phases.show': ':project_phase_id',
  'phases.show.revenue-items.show': ':project_phase_revenue_item_id',
  'revenue-items.show.actual.show': ':project_phase_revenue_item_actual_id',
  'cost-items.show': ':project_phase_cost_item_id',
  'cost-items.show.actual.show': ':project_phase_cost_item_actual_id',
};
