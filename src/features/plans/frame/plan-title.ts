import type { Plan } from './plan';

/** Returns the title of the plan's own screens. Unlike `formattedJobName`, it never shows the id. */
export function planTitle({ isTemplate, templateName, jobName, jobNumber, jobSite }: Plan): string {
  return (isTemplate && templateName) || jobName || jobNumber || jobSite?.name || 'Untitled plan';
}
