import { onDemand } from '@ui/loading/on-demand';

const ticketDialogs = () => import('@features/tickets/editing/ticket-dialogs');
const timeCardDialog = () => import('./time-card-dialog');
const jobSiteTimes = () => import('@features/plans/job-site-times/job-site-time-form');

export const NewTicketDialog = onDemand(async () => (await ticketDialogs()).NewTicketDialog, null);
export const EditTicketDialog = onDemand(async () => (await ticketDialogs()).EditTicketDialog, null);
export const TimeCardDialog = onDemand(async () => (await timeCardDialog()).TimeCardDialog, null);
export const JobSiteTimeForm = onDemand(async () => (await jobSiteTimes()).JobSiteTimeForm, null);

/** Loads the code of the most important dialogs in advance, so that they also open without a signal. */
export function fetchDialogs(): void {
  // If a dialog's code fails to load here, it loads when the user opens the dialog.
  for (const fetching of [ticketDialogs(), timeCardDialog()]) fetching.catch(() => {});
}
