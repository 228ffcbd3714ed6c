/** A copy of a file among the project's resources, by names. */
export interface FileCopy {
  readonly from: string;
  readonly to: string;
}
