/** Hints at what the menu can do. The empty search field shows one at a time. */
const HINTS = [
  'Where do you want to go?',
  'Try "Invoices"',
  'Try "Tickets"',
  'Try "Job History"',
  'Try "New Plan"',
  'Try "Report"',
  'Any item from a sidebar…',
  'Try an active project name or number',
  'Try a Job Name or Number',
  'Type in any company name',
  'Want to review time cards? Type Time cards',
  'Enter an ID to jump to the resource',
  'Search for a user by name',
  'Hit Esc anywhere on the app',
  "Try 'New Incident'",
  'Try "Broadcast Message"',
  'You can add New Memberships',
] as const;

export const randomHint = (): string => HINTS[Math.floor(Math.random() * HINTS.length)] ?? HINTS[0];
