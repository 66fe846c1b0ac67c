import { Route } from '@core/router/route';

/** A section such as "Volume" has no page of its own. Its address leads to its first report. */
export class MonitorSectionRoute extends Route {
  override beforeModel(): void {
    const section = this.node.key === 'index' ? this.node.parent : this.node;
    const reports = [...(section?.children.values() ?? [])];
    const first = reports.find((report) => report !== this.node && report.hasScreen);

    this.transitionTo(first?.name ?? '~monitor', { params: this.params });
  }
}
