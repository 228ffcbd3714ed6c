/** What a pane of the settings may take as props. */
export interface PaneProps {
  /** Saves the open project; false when that failed. */
  readonly saveOpenProject: () => Promise<boolean>;
}
