import { createContext } from "react";

/**
 * Another number each time a dialog is asked for while it lies under others. Its panel then opens
 * anew above them: what the dialog keeps outside its panel stays.
 */
export const DialogTurn = createContext(0);
