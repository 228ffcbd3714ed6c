import { ProjectData } from "#domain/document/ProjectData.ts";

/** Gives the demo's app the languages and the platforms of the project. */
export function shapeDemo(data: ProjectData): Promise<void> {
  const codes = ProjectData.resolvedLocaleState(data).locales.map(({ code }) => code);
  const sizes = data.rows.map(({ templateWidth: width, templateHeight: height }) => ({
    width,
    height,
  }));
  return host.appStoreConnect.updateDemoContext(codes, sizes);
}
