import { Route } from '@core/router/route';

/** A section such as "Volume" has no page of its own: its address leads to its first report. */
export class MonitorSectionRoute extends Route {
  override beforeModel(): void {
    const reports = [...(this.node.parent?.children.values() ?? [])];
    const first = reports.find((report) => report !== this.node && report.hasScreen);

    this.transitionTo(first?.name ?? '~monitor', { params: this.params });
  }
}
