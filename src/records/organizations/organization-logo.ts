import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import type { BaseModel } from '@data/records/base-model';

/**
 * Loads an organization's logo when a view first reads it. Logos are large, so other requests leave them out. Use it like this:
 * `@lazy get logo() { return new OrganizationLogo(this); }` and `get logoSvg() { return this.logo.svg; }`.
 */
export class OrganizationLogo {
  private didAttemptToLoadSVG = false;

  // If the logo cannot be loaded, the user sees the product's logo.
  private readonly loadTask = task(this, function* () {
    const meta = { [this.organization.recordSchema.resource]: 'logo_svg' };
    yield* settled(this.organization.reload({ meta }));
  });

  constructor(private readonly organization: BaseModel) {}

  get svg(): string | undefined {
    const svg = this.organization.meta.logo_svg;

    if (svg === undefined && !this.didAttemptToLoadSVG && !this.organization.isNew) {
      this.didAttemptToLoadSVG = true;
      queueMicrotask(this.loadTask.start);
    }
    return typeof svg === 'string' ? svg : undefined;
  }
}
