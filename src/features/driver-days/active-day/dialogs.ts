import { onDemand } from './on-demand';

const ticketDialogs = () => import('@features/tickets/editing/ticket-dialogs');

export const NewTicketDialog = onDemand(async () => (await ticketDialogs()).NewTicketDialog, null);
export const EditTicketDialog = onDemand(async () => (await ticketDialogs()).EditTicketDialog, null);
export const TimeCardDialog = onDemand(async () => (await import('./time-card-dialog')).TimeCardDialog, null);
