import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';

export interface AlertCardInputs {
  hasItems: boolean;
  isLoading: boolean;
  isCollapsed: boolean;
  isCollapsable: boolean;
  willOpenOnLoad: boolean;
  onRefresh?: () => void;
  onCollapseChange?: (isOpen: boolean) => void;
}

/** An alert card opens only if it has records. If they are still loading, it opens when they arrive. */
export class AlertCardState extends ViewState<AlertCardInputs> {
  @tracked accessor isOpen = !this.props.isCollapsed;
  @tracked accessor showSettings = false;

  /** Set while the records still load. Only if this is the user, `onCollapseChange` is called. */
  #openRequestedBy: 'owner' | 'user' | null = null;

  override setUp(): void {
    if (this.props.willOpenOnLoad) {
      this.#openRequestedBy = 'owner';
      if (!this.props.isLoading) this.props.onRefresh?.();
    }

    this.watch(
      () => [this.props.hasItems, this.props.isLoading],
      () => this.#openIfRequested(),
    );
  }

  #openIfRequested(): void {
    if (!this.#openRequestedBy || !this.props.hasItems) return;

    if (this.#openRequestedBy === 'user' && !this.isOpen) this.props.onCollapseChange?.(true);
    this.#openRequestedBy = null;
    this.isOpen = true;
  }

  forceRefresh = (): void => {
    if (this.props.isLoading) return;

    this.#openRequestedBy ??= 'user';
    this.props.onRefresh?.();
  };

  onTitleClick = (): void => {
    if (this.showSettings) this.showSettings = false;
    else this.#toggleCollapse();
  };

  onClickSettingsToggle = (): void => {
    if (!this.isOpen) this.#toggleCollapse();
    this.showSettings = !this.showSettings;
  };

  #toggleCollapse(): void {
    const { hasItems, isLoading, isCollapsable, onCollapseChange } = this.props;

    if (!hasItems) {
      if (isLoading) this.#openRequestedBy ??= 'user';
      else this.forceRefresh();
    } else if (isCollapsable) {
      this.#openRequestedBy = null;
      this.isOpen = !this.isOpen;
      onCollapseChange?.(this.isOpen);
    }
  }
}
